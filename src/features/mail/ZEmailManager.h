#pragma once

#include "engine/Json.h"
#include "session/HubManager.h"
#include "session/connection/GameService.h"

// The player's mailbox: the own mails, which it fetches, and those to everybody, which come with the game's
// configuration. Gifts are claimed by the screen that shows them.
class ZEmailManager final : public HubManager {
public:
    struct ZEmailMessage {
        // False when it has no ID, title or date, or a body that is no object.
        bool Parse(const engine::Json& data);
        // It is tagged as one, and something is attached.
        bool IsGift() const;

        std::string ID;
        std::string Title;    // a text or a language key
        std::string Content;  // the same, with places for the values of Arg
        std::string SenderName;
        // Objects, or none.
        engine::SharedJson Arg;
        engine::SharedJson Loc;        // the title by language: "title_vi", "title_def"
        engine::SharedJson ExtraData;  // what is attached
        std::vector<std::string> Tag;
        // Dates in the device's local time.
        int64_t CreateTime = 0;
        int64_t ExpiredTime = 0;
        bool IsExpired = false;  // whether it has such a date at all
        bool IsGlobalMessage = false;
    };
    using Messages = std::vector<std::shared_ptr<ZEmailMessage>>;

    // Fetches the own mails. The completion gets none for a failure, and is not called while nobody is logged
    // in.
    void Refresh(const GameService::Completion& callback);
    // From "GAME_CONFIG" itself, or from an object that has its text below "d".
    void UpdateNewsEmail(const engine::Json& data);
    // Chat has told of a mail that is not fetched yet.
    void MarkedNewMail() { NumberGiftCount = 1; }

    bool HasNewEmail() const { return NumberGiftCount + NumberGlobalGiftCount > 0; }
    static bool HasNewCommunityEmail();
    static bool HasNewTournamentEmail();

    void OnAccountChanged() override;

    Messages ListMessageNews;  // news, then the gifts that the player has not taken
    Messages ListMessage;
    int NumberGiftCount = 0;
    int NumberGlobalGiftCount = 0;

private:
    void OnRefreshComplete(const std::string& answer, const GameService::Completion& callback);
};
