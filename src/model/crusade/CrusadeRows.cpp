/*
 * Loads crusade packages and their requirements from JSON and tests a team against a requirement.
 * Each of the four conditions starts as text, becomes a quantity and a type, and goes through
 * IsMet, which counts the members that pass and compares them with the quantity. The checks differ
 * only in their test and in what they take "everyone" to be. Packages keep just the IDs of
 * requirements and nodes and ask CDataManager for the rows on request.
 */
#include "model/crusade/CrusadeRows.h"

#include "data/CLanguageManager.h"
#include "model/FindByID.h"
#include "model/Reading.h"
#include "model/heroes/ZCharacter.h"
#include "model/heroes/ZCharacterInfo.h"
#include "tables/CDataManager.h"

using engine::Json;

namespace {

using Requirement = ZCrusadeRequirementInfo;
using Package = ZCrusadePackageInfo;
using Condition = Requirement::Condition;
using Team = Requirement::Team;

// The member is a template argument, so one function serves as the reader of all four conditions.
// "2_Fire" gives a quantity of 2 and the type "Fire"; a text that does not split in two leaves the
// condition as it was, which for a fresh one is a quantity of 0.
template <Condition Requirement::*Member>
void ReadCondition(const Json& value, Requirement& requirement) {
    const std::string text = engine::Text(value);
    const std::vector<std::string_view> pieces = engine::Split(text, '_');
    if (pieces.size() == 2) requirement.*Member = {Reading::Number(pieces[0]), std::string(pieces[1])};
}

// Empty slots never pass the test, but they can be part of `everyone`: of three slots with one
// empty at most two pass, so a quantity of 99 fails where `everyone` is 3. A quantity of 0 holds
// even for an empty team.
template <class Test>
bool IsMet(const Condition& condition, Team team, std::ptrdiff_t everyone, Test test) {
    const std::ptrdiff_t needed = condition.Quantity == Condition::Everyone ? everyone : condition.Quantity;
    return std::ranges::count_if(team, [&](const auto& member) { return member && test(*member); }) >= needed;
}

// Nobody reaches what is no number.
bool Reaches(int value, const Condition& condition) {
    const std::optional<int> least = engine::ParseNumber<int>(condition.Type);
    return least && value >= *least;
}

// A type such as "event_3" is cut to "event", so all event packages share one type; other types
// stay as read.
void ReadType(const Json& value, Package& package) {
    constexpr std::string_view Event = "event";
    engine::ReadValue(value, package.Type);
    if (package.Type.starts_with(Event)) package.Type = Event;
}

}  // namespace

std::optional<engine::ParseError> ZCrusadeRequirementInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<Requirement> Fields[] = {
        {"ID", &Requirement::_ID},
        {"Description", &Requirement::mDescription},
        {"Range", ReadCondition<&Requirement::Range>},
        {"Element", ReadCondition<&Requirement::Element>},
        {"Star", ReadCondition<&Requirement::Star>},
        {"Grade", ReadCondition<&Requirement::Grade>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::string ZCrusadeRequirementInfo::Description() const { return CLanguageManager::LoadKey(mDescription); }

bool ZCrusadeRequirementInfo::CheckRequirement(Team team) const {
    return CheckRange(team) && CheckElement(team) && CheckStar(team) && CheckGrade(team);
}

bool ZCrusadeRequirementInfo::CheckRange(Team team) const {
    return IsMet(Range, team, std::ssize(team), [this](const ZCharacter& member) {
        // A member without an info row counts as not matching.
        const auto info = member.Info();
        return info && info->Range() == Range.Type;
    });
}

bool ZCrusadeRequirementInfo::CheckElement(Team team) const {
    const auto wanted = engine::ParseEnum<VORN::EElemental>(Element.Type);
    return IsMet(Element, team, std::ssize(team), [wanted](const ZCharacter& member) {
        const auto info = member.Info();
        return info && info->Element() == wanted;
    });
}

bool ZCrusadeRequirementInfo::CheckStar(Team team) const {
    return IsMet(Star, team, std::ssize(team),
                 [this](const ZCharacter& member) { return Reaches(member.Star(), Star); });
}

bool ZCrusadeRequirementInfo::CheckGrade(Team team) const {
    // With "99_5" and a team of two heroes and one other member, the number needed is two, not
    // three.
    const auto heroes =
        std::ranges::count_if(team, [](const auto& member) { return member && member->IsHero(); });
    return IsMet(Grade, team, heroes,
                 [this](const ZCharacter& member) { return Reaches(member.Grade(), Grade); });
}

std::optional<engine::ParseError> ZCrusadePackageInfo::LevelInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<LevelInfo> Fields[] = {
        {"Level", &LevelInfo::_Level},
        {"NodeID", &LevelInfo::NodeID},
        {"RewardDisplay", Reading::AsPieces<&LevelInfo::RewardAvatars>},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::shared_ptr<ZNodeInfo> ZCrusadePackageInfo::LevelInfo::NodeInfo() const {
    return CDataManager::Instance()->GetNodeInfo(NodeID);
}

std::optional<engine::ParseError> ZCrusadePackageInfo::LoadJSON(const Json& data) {
    static const engine::JsonField<Package> Fields[] = {
        {"_Pack", &Package::_Pack},
        {"Type", ReadType},
        {"Name", &Package::mName},
        {"Time", &Package::mTime},
        {"Background", &Package::BG},
        {"Requirement", &Package::Requirement},
        {"ListLevel", &Package::ListLevelInfo},
    };
    return engine::ReadRecord(data, *this, Fields);
}

std::string ZCrusadePackageInfo::Name() const { return CLanguageManager::LoadKey(mName); }

std::string ZCrusadePackageInfo::Time() const { return CLanguageManager::LoadKey(mTime); }

std::shared_ptr<ZCrusadeRequirementInfo> ZCrusadePackageInfo::RequirementInfo() const {
    // Inside this class the name is the package's own number, which hides the alias Requirement of
    // this file.
    return CDataManager::Instance()->GetCrusadeRequirementInfo(Requirement);
}

std::shared_ptr<ZCrusadePackageInfo::LevelInfo> ZCrusadePackageInfo::GetLevelInfo(int level) const {
    // ZCrusade passes its whole level ID here, so _Level is 302 and not 2 for a level of package
    // 3.
    return FindBy(ListLevelInfo, &LevelInfo::_Level, level);
}
