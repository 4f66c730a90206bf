// Whatever stands in a recording that can be read, its viewer shows it to the end.
//
// As random bytes are hardly ever a recording, the input chooses values of a sound one, with a command of
// each kind, and puts others in their place. The last command has nonsense to choose from.

#include "app/Registration.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/scene/Scene.h"
#include "match/CMatchManager.h"
#include "match/replay/CReplayViewerInfo.h"
#include "tables/CDataManager.h"
#include "ui/framework/CUxManager.h"

#include <boost/json.hpp>

#include <cstdlib>

namespace {

// Each command needs an array "d" with at least one value, because a fault picks its place modulo
// the size of that array. The text must also stay valid JSON, as its parse result is used without
// a check.
constexpr char Sound[] = R"([
    {"h":0,"d":[0,5,"10001","{\"teamA\":[\"h2|20|1|1|1\"]}"]},
    {"h":31,"d":[0,"au1~Audios/SoundFXs/Characters/|a2~Text_DamageBasic|f1~Text_White"]},
    {"h":29,"d":[0,"{\"A\":{\"Name\":\"Ann\",\"Level\":20},\"B\":{\"Name\":\"Bo\",\"Avatar\":5}}"]},
    {"h":1,"d":[0,1,"h2","1",0,"h2",0,"{\"s\":1,\"lv\":20,\"quality\":1,\"star\":1,\"grade\":1}"]},
    {"h":4,"d":[0,1,0,1]},
    {"h":1,"d":[0,1,"h18","1",1,"h18",0,"{\"s\":1,\"lv\":19,\"quality\":1,\"star\":1,\"grade\":1}"]},
    {"h":2,"d":[0,1,0,1,1,-250,-40,3,0,5,3300,6,0,7,2,9,3300,21,120,8,0]},
    {"h":1,"d":[0,4,"skill","",0,"",0,""]}, {"h":1,"d":[0,3,"projectile1","",0,"",0,""]},
    {"h":1,"d":[0,0,"input","",0,"",0,""]}, {"h":9,"d":[0]}, {"h":35,"d":[0,"Fight!"]}, {"h":18,"d":[0,1]},
    {"h":26,"d":[0,-229.6333,0,40.739704,"au1","sfx_shot"]}, {"h":6,"d":[0,5,2,1,1,"BeamLightning",0,124]},
    {"h":32,"d":[0,1,"Text","(38",0,"a2","f1"]}, {"h":39,"d":[0,19,"-210.188|50|36.06196",1,190,0,126,600]},
    {"h":3,"d":[0,1,20,191,0,127]}, {"h":7,"d":[0,"BeamLightning",124]}, {"h":5,"d":[0,1,127,191]},
    {"h":22,"d":[0,1,4,"Status_Chill"]}, {"h":21,"d":[0,1,4]}, {"h":25,"d":[0,4]}, {"h":19,"d":[0,1]},
    {"h":8,"d":[0,1,"Crit","12","255.127.0",0,"Text_Default","Text_Red"]},
    {"h":20,"d":[0,1,4,"Status_Chill",1]}, {"h":14,"d":[0,1,2,3,0.5]}, {"h":15,"d":[0,1]}, {"h":16,"d":[0]},
    {"h":17,"d":[0]}, {"h":27,"d":[0,1,"au1","sfx_shot"]}, {"h":28,"d":[0,1,"au1","sfx_shot"]},
    {"h":33,"d":[0,1,127,191,0.5]}, {"h":34,"d":[0,2,1,"0|0|0",2,1,190,0,5,126,0.5]},
    {"h":36,"d":[0,2,1,"1"]}, {"h":37,"d":[0]},
    {"h":38,"d":[0,"{\"teamA\":[\"1|h2|1|1|1|20|612|2475\"],\"teamB\":[\"2|h18|1|1|1|19|2834|645\"]}"]},
    {"h":99,"d":[0,-1,0.5,7,300,65535,2147483647,-2147483648,1e38,"","x","h99","1|2","[]","{}",null]}])";

// Together with the 80 steps this makes two seconds of play.
constexpr float StepSeconds = 0.025f;
// Until the damage is shown.
constexpr int Steps = 80;

engine::JsonArray& ValuesOf(engine::Json& command) { return command.get_object()["d"].get_array(); }

// Four bytes a fault: two say where, two say what.
std::string Garbled(std::span<const uint8_t> faults) {
    // Kept from input to input and only read; the faults go into the copy below.
    static engine::Json sound = *engine::ParseJson(Sound);
    engine::Json recording = sound;
    // Both numbers wrap around, so any byte leads to some value. The bytes 4, 1, 3, 2 take "h2"
    // from the fourth command and put it in place of the first 1 in {"h":4,"d":[0,1,0,1]}.
    const auto pick = [](engine::Json& from, uint8_t command, uint8_t value) -> engine::Json& {
        engine::JsonArray& commands = from.get_array();
        engine::JsonArray& values = ValuesOf(commands[command % commands.size()]);
        return values[value % values.size()];
    };
    // Values are taken from the sound recording, so one fault never copies another. The kinds of
    // the commands and the number of their values stay as they are. Up to three bytes left over
    // are ignored.
    for (; faults.size() >= 4; faults = faults.subspan(4))
        pick(recording, faults[0], faults[1]) = pick(sound, faults[2], faults[3]);
    return engine::WriteJson(recording);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    engine::SetLogSink([](engine::LogLevel, std::string_view) {});
    static const bool isRegistered = (RegisterGame(), true);
    const auto replay = std::make_shared<CReplayViewerInfo>();
    // A recording that is refused is a fine end; only one that loads has to play through.
    if (!isRegistered || !replay->LoadText(Garbled({data, size}))) return 0;
    // With all times at 0 the commands are due at once. Otherwise a late one could still be
    // waiting when the steps run out, and the check at the end would fail.
    for (CReplayViewerInfo::SReplayKeyframe& command : replay->KeyFrames) command.Time = 0;

    // Set before the scene is loaded, so that what starts there can already find the recording.
    CDataManager::Instance()->ReplayViewerInfo = replay;
    engine::Scene::Load(replay->SceneID);
    CUxManager::Init("PlayScene01");
    for (int step = 0; step < Steps; ++step) engine::Frame::Advance(StepSeconds);
    // The match must still be a replay after the last step, and no command may be left over.
    if (!CMatchManager::IsReplayMode() || !replay->IsOver()) abort();
    return 0;
}
