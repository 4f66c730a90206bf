#pragma once

#include "engine/Json.h"

// Profiles that early versions of the game kept on the device, and the steps that bring one up to date.
namespace ProfileVersions {

// What a version added: the object in "Configs/Database/_update_v" and its number, or null.
engine::Json GetDataVersion(int version);
// What a new player began with.
engine::JsonObject GetDefaultProfile();

// Each changes the profile in place, and says so in the log.
void ConvertVersion0_1(engine::JsonObject& profile);
void ConvertVersion1_2(engine::JsonObject& profile);
void ConvertVersion2_3(engine::JsonObject& profile);
void ConvertVersion3_4(engine::JsonObject& profile);
void ConvertVersion30_31(engine::JsonObject& profile);
void ConvertVersion31_32(engine::JsonObject& profile);
void ConvertVersion32_33(engine::JsonObject& profile);
void ConvertVersion33_35(engine::JsonObject& profile);
void ConvertVersion35_36(engine::JsonObject& profile);
void ConvertVersion36_37(engine::JsonObject& profile);
void ConvertVersion37_38(engine::JsonObject& profile);
void ConvertVersion38_40(engine::JsonObject& profile);
void ConvertVersion40_41(engine::JsonObject& profile);
void ConvertVersion41_42(engine::JsonObject& profile);
void ConvertVersion42_43(engine::JsonObject& profile);
void ConvertVersion43_44(engine::JsonObject& profile);
void ConvertVersion44_45(engine::JsonObject& profile);
void ConvertVersion45_46(engine::JsonObject& profile);
void ConvertVersion46_47(engine::JsonObject& profile);

}  // namespace ProfileVersions
