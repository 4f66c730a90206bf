/*
 * Registers the component classes of this layer with the engine, each under a text name, and hands
 * the start of the quality setting to the hub's slots. It creates no component itself.
 */
#include "presentation/PresentationClasses.h"

#include "data/HubSlots.h"
#include "engine/scene/ComponentClass.h"
#include "presentation/audio/CAudioPlayAudioOnEnable.h"
#include "presentation/audio/CMenuMusicBG.h"
#include "presentation/effects/CCustomLineRenderer.h"
#include "presentation/effects/CItemDropEvent.h"
#include "presentation/effects/EffectScripts.h"
#include "presentation/effects/ScreenEffects.h"
#include "presentation/models/ZShadowManager.h"
#include "presentation/pools/CPoolerObjectParticle.h"
#include "presentation/pools/CPoolerObjectUx_FilledChase.h"
#include "presentation/pools/CPoolerObjectUx_SliderChase.h"
#include "presentation/pools/CPoolerObjectUx_Text.h"
#include "presentation/pools/CPrefabName.h"
#include "presentation/quality/ZAutoQualitySetting.h"

void RegisterPresentationClasses() {
    using engine::RegisterComponent;
    // The template argument chooses the class and the text is the name it is found by. The
    // compiler doesn't compare the two, so when a class is renamed its text has to be considered
    // separately.
    RegisterComponent<CAudioPlayAudioOnEnable>("CAudioPlayAudioOnEnable");
    RegisterComponent<CChangeLUT>("CChangeLUT");
    RegisterComponent<CCustomLineRenderer>("CCustomLineRenderer");
    RegisterComponent<CEffectQualitySelected>("CEffectQualitySelected");
    RegisterComponent<CItemDropEvent>("CItemDropEvent");
    RegisterComponent<CMenuMusicBG>("CMenuMusicBG");
    RegisterComponent<CPoolerObjectParticle>("CPoolerObjectParticle");
    RegisterComponent<CPoolerObjectUx_FilledChase>("CPoolerObjectUx_FilledChase");
    RegisterComponent<CPoolerObjectUx_SliderChase>("CPoolerObjectUx_SliderChase");
    RegisterComponent<CPoolerObjectUx_Text>("CPoolerObjectUx_Text");
    RegisterComponent<CPrefabName>("CPrefabName");
    RegisterComponent<CRequirePostEffect>("CRequirePostEffect");
    RegisterComponent<CShowFPS>("CShowFPS");
    RegisterComponent<DistortionMobile>("DistortionMobile");
    RegisterComponent<RandomRotation>("RandomRotation");
    RegisterComponent<UVTextureScrolling>("UVTextureScrolling");
    RegisterComponent<ZEffectController>("ZEffectController");
    RegisterComponent<ZShadowManager>("ZShadowManager");
    // Only the function is handed over here, without being called. The quality setting starts when
    // the slot is used, not during registration.
    HubSlots::Instance()->startQuality = ZAutoQualitySetting::Init;
}
