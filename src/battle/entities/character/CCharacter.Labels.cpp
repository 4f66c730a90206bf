/*
 * Turns the outcome of a hit into floating text. LabelOf picks a style and a text, ShowLabel looks
 * the style up in the data tables and passes it on with its colour, size, animation and font, and
 * UpdateLabelDisplay takes waiting labels from mLabels one at a time, so that several hits in
 * quick succession do not cover each other.
 */
#include "battle/entities/character/CCharacter.h"

#include "core/ZLog.h"
#include "presentation/models/CGameUtility.Models.h"
#include "presentation/pools/CPoolerManager.h"
#include "presentation/pools/ZTextAP.h"
#include "tables/CDataManager.h"

using namespace VORN;

namespace {

constexpr uint16_t PierceParticle = 226;

// The fonts of floating texts draw these codes as signs: of the element, and of what became of the hit.
constexpr std::array<const char*, ElementCount> ElementCodes{"", "^", "&", "(", ")", "", "!", ""};
constexpr char CriticalCode[] = "?";
constexpr char PierceCode[] = ":";
constexpr char GreaterCode[] = "$";
constexpr char LessCode[] = "%";

// For hits without a number. The name of the style is also the key of the text.
constexpr std::pair<EHitStatus, const char*> StatusStyles[] = {
    {EHitStatus::Block, "_ap_txtBlock"},
    {EHitStatus::Miss, "_ap_txtMiss"},
    {EHitStatus::IgnoreDamage, "_ap_txtIgnoreDamage"},
};
constexpr char AbsorbStyle[] = "_ap_txtAbsorb";
constexpr char CriticalStyle[] = "_ap_txtCritical";
constexpr char PierceStyle[] = "_ap_txtPierce";

struct DamageLabel {
    std::string style;
    std::string text;
};

// The first flag found decides, so a critical hit that is also Greater shows only as critical.
// Without those three flags the element's sign leads and the comparison follows: 120 with the sign
// ^ and Greater becomes ^120$.
DamageLabel LabelOf(EHitStatus status, int damage, EElemental element) {
    const std::string number = std::to_string(damage);
    if (HasFlag(status, EHitStatus::Absorb)) return {AbsorbStyle, AbsorbStyle};
    if (HasFlag(status, EHitStatus::Critical)) return {CriticalStyle, CriticalCode + number};
    if (HasFlag(status, EHitStatus::PierceResistance)) return {PierceStyle, number + PierceCode};

    // The element indexes the table unchecked, so the table needs one non-null entry per element,
    // in the order of the enum.
    std::string text = ElementCodes[static_cast<size_t>(element)] + number;
    if (HasFlag(status, EHitStatus::Greater)) text += GreaterCode;
    if (HasFlag(status, EHitStatus::Less)) text += LessCode;
    return {"_ap_txt" + engine::EnumName(element), text};
}

}  // namespace

void CCharacter::ShowApplyDamageStatus(EHitStatus status) {
    // The first match in table order wins, so Block goes before Miss. A status with none of these
    // flags shows nothing.
    for (const auto& [flag, style] : StatusStyles) {
        if (!HasFlag(status, flag)) continue;
        ShowLabel(style, style);
        return;
    }
}

void CCharacter::ShowApplyDamageStatus(EHitStatus status, int damage, EElemental damageType,
                                       EHitType hitType) {
    const DamageLabel label = LabelOf(status, damage, damageType);
    if (damage > 0) CGameUtility::ShowHit(this, engine::ToLower(engine::EnumName(damageType)));
    // Asks for the chosen style, not the flag, so an absorbed or critical hit that also pierces
    // gets no particle.
    if (label.style == PierceStyle) CPoolerManager::Instance()->UseParticle(this, PierceParticle, 0, this);
    if (!ShowLabel(label.style, label.text, !IsWeaponHit(hitType)))
        ZCore::ZLog::Log(ZCore::ZLog::LOG_EXCEPTION, "Missing TextAP " + label.style);
}

// False means that the tables have no such style and nothing was shown.
bool CCharacter::ShowLabel(std::string_view style, std::string text, bool isOfSkill) {
    const auto look = CDataManager::Instance()->GetTextAPByName(style);
    if (look)
        AddLabelDisplay(
            {"Text", std::move(text), look->Color, look->Size, look->Anim, look->Font, isOfSkill});
    return look != nullptr;
}

void CCharacter::UpdateLabelDisplay(float dt) {
    mLabelTimer += dt;
    // The timer runs on while nothing waits, so the first label after a pause appears at once.
    if (mLabels.empty() || mLabelTimer <= LABEL_DISPLAY_INTERVAL) return;
    // Moved out first, because pop_front destroys the element.
    const LabelDisplayItem label = std::move(mLabels.front());
    mLabels.pop_front();
    mLabelTimer = 0;
    CPoolerManager::Instance()->UseUx_Text(this, label.id, label.value, label.color, label.size, label.anim,
                                           label.font, label.isOfSkill);
}
