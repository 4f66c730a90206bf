#pragma once

#include "session/HubManager.h"
#include "session/connection/GameService.h"

#include <span>

class ZGuildVCard;
class ZUserOnlineVCard;
class ZUserVCard;

// The public cards of other players and of guilds, and who is online. It asks the server only for the cards
// that it lacks or that have expired, all in one request.
class ZVCardManager final : public HubManager {
public:
    using IDs = std::span<const std::string>;
    template <class Card>
    using Cards = std::vector<std::shared_ptr<Card>>;

    // What a query comes to.
    template <class Card>
    struct Found {
        Cards<Card> cards;                    // those that were at hand, then those that came
        std::vector<std::string> invalidIDs;  // what the server was asked for
        // None when it was not asked, or has not answered with cards. Valid inside the completion.
        const ZClientV2::ZResponse* response = nullptr;
    };
    using UserCompletion = engine::Callback<const Found<ZUserVCard>&>;
    using GuildCompletion = engine::Callback<const Found<ZGuildVCard>&>;

    // The completion runs inside the call when all are at hand. The cards that came are cached by then.
    void QueryUserVCards(IDs ids, UserCompletion completion);
    void QueryGuildVCards(IDs ids, GuildCompletion completion);
    // Always asks, and caches what comes. The completion gets none for a failure.
    void QueryUserOnlineVCards(IDs ids, GameService::Completion completion);

    // What is at hand, expired or not; else none.
    std::shared_ptr<ZUserVCard> GetExistedUserVCard(std::string_view id) const;
    std::shared_ptr<ZGuildVCard> GetExistedGuildVCard(std::string_view id) const;
    Cards<ZUserVCard> GetExistedUserVCards(IDs ids) const;
    Cards<ZGuildVCard> GetExistedGuildVCards(IDs ids) const;
    // Of a player, or else of a guild member whom the computer plays, who leaves when the time has come.
    std::shared_ptr<ZUserOnlineVCard> GetExistedUserOnlineVCard(std::string_view id);
    std::shared_ptr<ZUserOnlineVCard> GetExistedBotOnlineVCard(std::string_view id) const;

    // Of several cards with one ID the foremost counts. These go behind the others, or in reverse before
    // them.
    void CacheUserVCards(const Cards<ZUserVCard>& cards);
    void CacheUserVCardsReverse(const Cards<ZUserVCard>& cards);
    void CacheGuildVCards(const Cards<ZGuildVCard>& cards);
    // In place of the one with its ID.
    void CacheBotOnlineVCards(std::shared_ptr<ZUserOnlineVCard> card);

    // So that the next query fetches them anew.
    void RemoveUserVCards(IDs ids);
    void RemoveUserVCard(std::string_view id);
    void RemoveGuildVCards(std::string_view id);

private:
    template <class Card>
    void Query(std::string method, IDs ids, Cards<Card>& cache,
               engine::Callback<const Found<Card>&> completion);

    Cards<ZUserOnlineVCard> mListUserOnlineVCard;
    Cards<ZUserOnlineVCard> mListBotOnlineVCard;
    Cards<ZUserVCard> mListUserVCard;
    Cards<ZGuildVCard> mListGuildVCard;
};
