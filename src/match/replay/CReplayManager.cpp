/*
 * Gathers a battle's commands in memory, each stamped with the recording's own clock, and
 * afterwards brings them into a file and, if asked, to the server. Init opens a recording; the
 * hooks and the regular passes over the entity snapshots append to it until Stop moves the
 * commands into a job for a worker. From then on UpdateReplayRecorder polls that job, publishes
 * its file, and either starts the upload or completes at once. A null mRecording or mDelivery
 * means that this stage is idle, so both are tested before use.
 */
#include "match/replay/CReplayManager.h"

#include "battle/entities/CEntity.h"
#include "battle/entities/CEntityManager.h"
#include "core/ZFileHelper.h"
#include "core/ZLog.h"
#include "core/ZThread.h"
#include "engine/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/ComponentSingleton.h"
#include "features/replays/ZArenaReplayManager.h"
#include "match/replay/EntitySnapshots.h"
#include "netstate/ZMessageBuffer.h"
#include "session/ZServerManager.h"
#include "session/connection/ZResponse.h"

#include <atomic>

using RCommand = CReplayManager::RCommand;
using VORN::EEntityType;
namespace ZLog = ZCore::ZLog;

namespace {

// The commands of a long battle, so that their list never grows while it is fought.
constexpr size_t ReservedCommands = 50'000;
// A battle waits no longer for the server to take its replay.
constexpr float UploadSeconds = 30;
// Sums of floats drift: when four steps lack this share of one, the next pass does not wait for a fifth.
constexpr float StepTolerance = 0.04f;

// Takes the error code so that a missing file or a failed removal throws nothing, which matters
// because a destructor calls this.
void RemoveFile(const std::string& path) {
    std::error_code ignored;
    std::filesystem::remove(path, ignored);
}

// A recording on its way into a file of its own, which a later battle cannot disturb.
struct FileJob {
    // Runs when the last holder lets go, be it the delivery or the worker's functions. After a
    // successful Publish nothing lies under this path any more; otherwise the leftover goes here.
    ~FileJob() { RemoveFile(path); }

    // Main thread, once it is done: the file takes the place of the last replay.
    bool Publish() const {
        std::error_code error;
        std::filesystem::rename(path, CReplayManager::FilePath(), error);
        return !error;
    }

    std::vector<RCommand> commands;
    std::string path;
    // While this is false the worker may be using the commands and the path, so the main thread
    // polls this flag and leaves the rest alone.
    std::atomic<bool> done = false;
};

// Numbers the files, tmp.txt.1 and then tmp.txt.2, so that a job still writing never shares its
// file with the next one. The counter is a plain static, so calls must come from one thread.
std::shared_ptr<FileJob> WriteBesideTheGame(std::vector<RCommand> commands) {
    static int count = 0;
    const auto job = std::make_shared<FileJob>();
    job->commands = std::move(commands);
    job->path = CReplayManager::FilePath() + "." + std::to_string(++count);
    // The flag is set last: whoever sees it finds the commands already released. The captured
    // pointer keeps the job alive even if its delivery is dropped in the meantime.
    const auto finish = [job] {
        job->commands = std::vector<RCommand>();
        job->done = true;
    };
    ZCore::ZThread::DoJob([job] { RCommand::WriteFile(job->path, job->commands); }, finish, finish);
    return job;
}

}  // namespace

// What lives exactly as long as one recording. Clock, commands and remembered entity values go
// together, so a new battle starts with nothing known and records its entities afresh.
struct CReplayManager::Recording {
    std::vector<RCommand> commands;
    std::vector<std::unique_ptr<EntityInfoSnapshot>> snapshots;
    std::vector<engine::Ref<CEntity>> projectiles;
    float time = 0;
    float lastPass = 0;
};

// It owns the upload's callback, so a late answer finds nobody.
struct CReplayManager::Delivery : engine::Object {
    std::shared_ptr<FileJob> job;  // none once the file is there
    bool upload = false;
    Completion completion;
    // Seconds since the file was finished; the time spent on writing it does not count towards the
    // upload's limit.
    float waited = 0;
};

CReplayManager::CReplayManager() = default;
CReplayManager::~CReplayManager() = default;

CReplayManager* CReplayManager::Instance() { return engine::OnlyComponent<CReplayManager>("ReplayManager"); }

CReplayManager* CReplayManager::Existing() { return engine::ExistingComponent<CReplayManager>(); }

std::string CReplayManager::FilePath() { return engine::GameFolders().temporary.string() + "/tmp.txt"; }

void CReplayManager::Init() {
    Abandon();
    // The old file and the old key go together, so neither can be taken for the result of the
    // battle that begins here.
    RemoveFile(FilePath());
    m_ReplayUploadName.clear();
    mRecording = std::make_unique<Recording>();
    mRecording->commands.reserve(ReservedCommands);
    // Init runs again for a later battle on the same manager. Without the removal a second
    // subscription would report each new entity twice.
    CEntityManager::Instance()->OnCreateEntity.Remove(this);
    CEntityManager::Instance()->OnCreateEntity.Add(this, &CReplayManager::OnEntityMade);
}

// A completion still to come is dropped uncalled. A worker that is still writing carries on with
// its own reference to the job, whose file vanishes with it.
void CReplayManager::Abandon() {
    mRecording.reset();
    mDelivery.reset();
}

// The ID is the command's index, which stays valid because commands are only ever appended.
// Arguments 7 and 8 at time 1.5 are stored as 1.5, 7, 8. An empty list is refused except for the
// two headers that start a match.
int CReplayManager::AddCmd(EReplayCommandHeader header, std::span<const Value> arguments) {
    const bool needsNoArgument =
        header == EReplayCommandHeader::MatchStart || header == EReplayCommandHeader::MatchStart2;
    if (!mRecording || (arguments.empty() && !needsNoArgument)) return -1;
    const int id = static_cast<int>(mRecording->commands.size());
    std::vector<Value>& stamped = mRecording->commands.emplace_back(RCommand{id, header, {}}).Args;
    stamped.reserve(arguments.size() + 1);
    stamped.emplace_back(mRecording->time);
    stamped.insert(stamped.end(), arguments.begin(), arguments.end());
    return id;
}

int CReplayManager::Record(EReplayCommandHeader header, std::initializer_list<Value> arguments) {
    return AddCmd(header, arguments);
}

// Takes any number, including the -1 of a refused command, so callers can pass an ID on unchecked.
// Don't keep the pointer: adding a command may move the list once it outgrows its reserve.
RCommand* CReplayManager::GetCmd(int id) const {
    const bool exists = mRecording && id >= 0 && id < std::ssize(mRecording->commands);
    return exists ? &mRecording->commands[static_cast<size_t>(id)] : nullptr;
}

std::span<const RCommand> CReplayManager::GetReplayData() const {
    return mRecording ? mRecording->commands : std::span<const RCommand>();
}

bool CReplayManager::SerialzieJson(const std::string& path) const {
    return RCommand::WriteFile(path, GetReplayData());
}

bool CReplayManager::SerializeBinary(const std::string& path) const {
    ZNetworkLayer::ZMessageBuffer stream;
    stream.WriteVariable(static_cast<uint32_t>(GetReplayData().size()));
    for (const RCommand& command : GetReplayData()) command.WriteToStream(stream);
    return engine::WriteFile(path, std::string(stream.Bytes().begin(), stream.Bytes().end()));
}

// A start of 12.5 with the clock at 14 becomes 1.5. The start must be the last argument, where
// StampWithTime puts it, and this may run only once per command, or the lifetime would be read as
// a start.
void CReplayManager::OnUpdateDeadTimeForSpawnParticles(int commandID) {
    RCommand* command = GetCmd(commandID);
    if (command) command->Args.back() = mRecording->time - command->Args.back().To<float>().value_or(0);
}

int CReplayManager::StampWithTime(int commandID) {
    if (RCommand* command = GetCmd(commandID)) command->Args.emplace_back(mRecording->time);
    return commandID;
}

// Needs a running recording. The type decides which values the passes compare; a rune gets no
// snapshot and so never appears in them. Projectiles also enter a second list, for
// FollowLandedProjectiles.
void CReplayManager::UpdateSnapshotDB(CEntity& entity, EEntityType type) {
    auto& snapshots = mRecording->snapshots;
    switch (type) {
        case EEntityType::UserInput: snapshots.push_back(std::make_unique<InputInfoSnapshot>(entity)); break;
        case EEntityType::Character:
            snapshots.push_back(std::make_unique<CharacterInfoSnapshot>(entity));
            break;
        case EEntityType::Skill: snapshots.push_back(std::make_unique<EntityInfoSnapshot>(entity)); break;
        case EEntityType::Projectile:
            snapshots.push_back(std::make_unique<ProjectileInfoSnapshot>(entity));
            mRecording->projectiles.emplace_back(&entity);
            break;
        case EEntityType::Rune: break;
    }
}

CReplayManager::EntityInfoSnapshot* CReplayManager::FindEntitySnapshot(const CEntity* entity) const {
    // A null entity is turned away before the search, where it could match a snapshot whose entity
    // is gone.
    if (!mRecording || !entity) return nullptr;
    for (const auto& snapshot : mRecording->snapshots) {
        if (snapshot->Entity == entity) return snapshot.get();
    }
    return nullptr;
}

// Ignores IsIgnoreReplaySnapshot, unlike a pass. What it records is remembered, so the next pass
// does not repeat it.
void CReplayManager::ForceUpdateEntityInfo(const CEntity* entity) {
    if (EntityInfoSnapshot* snapshot = FindEntitySnapshot(entity)) snapshot->UpdateInfo(*this);
}

void CReplayManager::UpdateReplayRecorder(float dt) {
    // Comes before the check below, because after Stop there is no recording left while the
    // delivery still needs its steps.
    if (mDelivery) UpdateDelivery(dt);
    if (!mRecording) return;

    mRecording->time += dt;
    // With steps of 0.025, three leave 0.025 until the pass, far above the limit of 0.001; the
    // fourth leaves about 0, and the pass is due.
    const float untilPass = INFO_SNAPSHOT_INTERVAL - (mRecording->time - mRecording->lastPass);
    if (untilPass < dt * StepTolerance) {
        TakeSnapshots();
    } else {
        FollowLandedProjectiles();
    }
}

void CReplayManager::TakeSnapshots() {
    // Takes the actual time instead of adding the interval, so one long step brings a single pass
    // and not several to catch up.
    mRecording->lastPass = mRecording->time;
    for (const auto& snapshot : mRecording->snapshots) {
        if (snapshot->Entity && !snapshot->Entity->IsIgnoreReplaySnapshot) snapshot->UpdateInfo(*this);
    }
}

// A flagged projectile whose scene object has gone inactive loses its flag, so that the next pass
// records where it ended and that it is inactive.
void CReplayManager::FollowLandedProjectiles() {
    for (const engine::Ref<CEntity>& projectile : mRecording->projectiles) {
        if (!projectile || !projectile->IsIgnoreReplaySnapshot) continue;
        const engine::SceneObject* object = projectile->SceneObject();
        if (object && !object->IsActive()) projectile->IsIgnoreReplaySnapshot = false;
    }
}

bool CReplayManager::Stop(bool upload, std::string uploadName, Completion completion) {
    if (upload && uploadName.empty()) {
        engine::LogError("Upload file name is null");
        return false;
    }
    ZLog::Log(ZLog::LOG_FUNCTION, "[CReplayManager] Record: " + FilePath());
    m_ReplayUploadName = std::move(uploadName);
    // Replaces a delivery that is still under way, whose completion is then never called.
    mDelivery = std::make_unique<Delivery>();
    mDelivery->upload = upload;
    mDelivery->completion = completion.Weak();
    // Without a recording an empty list is written, so the completion still comes by the same
    // path.
    mDelivery->job =
        WriteBesideTheGame(mRecording ? std::move(mRecording->commands) : std::vector<RCommand>());
    mRecording.reset();
    return true;
}

// Has two phases: while there is a job, the file is being written; without one, the upload is
// awaited. Complete destroys the delivery, so nothing here may touch it afterwards.
void CReplayManager::UpdateDelivery(float dt) {
    if (!mDelivery->job) {
        mDelivery->waited += dt;
        if (mDelivery->waited >= UploadSeconds) Complete("");
        return;
    }
    if (!mDelivery->job->done) return;

    // Clears the job first, which switches to the waiting phase. The pointer taken out lives until
    // the end of this statement, long enough for Publish.
    const bool isWritten = std::exchange(mDelivery->job, nullptr)->Publish();
    if (!isWritten) {
        Complete("");
    } else if (mDelivery->upload) {
        BeginUpload();
    } else {
        Complete(m_ReplayUploadName);
    }
}

void CReplayManager::BeginUpload() {
    ZArenaReplayManager* replays = ZServerManager::Find<ZArenaReplayManager>();
    const std::optional<std::string> content = ZCore::ZFileHelper::ReadFileAsBase64(FilePath());
    if (!replays || !content) return Complete("");

    ZLog::Log(ZLog::LOG_FUNCTION, "[CReplayManager] Begin Upload: " + m_ReplayUploadName);
    replays->UploadReplay(
        m_ReplayUploadName, *content,
        {mDelivery.get(), [this](const ZClientV2::ZResponse* answer) { OnUploadComplete(answer); }});
}

// A null answer, a refusal and an answer without data all end as an empty key.
void CReplayManager::OnUploadComplete(const ZClientV2::ZResponse* answer) {
    const bool succeeded = answer && answer->IsSuccess() && answer->Data;
    ZLog::Log(ZLog::LOG_FUNCTION, "[CReplayManager] End Upload: {0}", succeeded);
    Complete(succeeded ? engine::Text(*answer->Data) : "");
}

void CReplayManager::Complete(std::string key) {
    m_ReplayUploadName = key;
    // The delivery is gone before the call, so the completion may itself call Init or Stop without
    // its new state being wiped afterwards. It gets the local key, because Init would clear the
    // member.
    const Completion completion = std::exchange(mDelivery, nullptr)->completion;
    completion(key);
}
