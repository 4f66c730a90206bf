#pragma once

class ZCharacter;
class ZSkillInfo;
struct ZSkillLevelInfo;

// What the game tells its analytics.
namespace CAnalyticTrackingMethod {

void SendCoinOutGetSkillPointAnalyticReport(const ZSkillLevelInfo& levelInfo, const ZCharacter& character,
                                            const ZSkillInfo& skillInfo);
void SendProgressionCharSkillLvUpReport(int skillSlot, const ZSkillLevelInfo& levelInfo,
                                        const ZCharacter& character);
void SendProgressionCharLvUpAnalyticReport(const ZCharacter& character);

}  // namespace CAnalyticTrackingMethod
