/*
 * Keeps cards in vectors in which the foremost of an ID counts, and fills the gaps from the
 * server. A query splits its IDs into fresh cards and missing ones, asks for the missing ones
 * together, and puts what comes into both the result and the cache. Queries heed the expiry time,
 * while the GetExisted methods take whatever is cached. Online states have two lists of their own,
 * one filled by the server's answers and one by CacheBotOnlineVCards.
 */
#include "features/cards/ZVCardManager.h"

#include "model/FindByID.h"
#include "model/account/ZUserVCard.h"
#include "model/guild/ZGuildVCard.h"
#include "session/ZTimeManager.h"
#include "session/connection/ZResponse.h"

using ZClientV2::ZResponse;

namespace {

template <class Card>
using Cards = ZVCardManager::Cards<Card>;

// The foremost card with that ID, unless it has expired. The expired ones on the way to it leave the cache.
template <class Card>
std::shared_ptr<Card> FindFresh(Cards<Card>& cache, std::string_view id) {
    const int64_t now = ZTimeManager::GetServerTimeNow();
    for (auto place = cache.begin(); place != cache.end();) {
        // A copy of the pointer, because the erase below destroys the cached one before the ID is
        // compared.
        const std::shared_ptr<Card> card = *place;
        // A card is still fresh at its very ExpireTime: with 1000 it holds at 1000 and has expired
        // at 1001.
        const bool isFresh = now <= card->ExpireTime;
        place = isFresh ? place + 1 : cache.erase(place);
        // A match ends the search either way, so an expired card yields none even if another with
        // its ID lies further back.
        if (card->_ID == id) return isFresh ? card : nullptr;
    }
    return nullptr;
}

template <class Card>
std::shared_ptr<Card> FindAny(const Cards<Card>& cache, std::string_view id) {
    return id.empty() ? nullptr : FindByID(cache, id);
}

template <class Card>
Cards<Card> FindAll(const Cards<Card>& cache, ZVCardManager::IDs ids) {
    // IDs without a card are left out, so the result can be shorter than the request and positions
    // need not correspond.
    Cards<Card> cards;
    for (const std::string& id : ids) {
        if (std::shared_ptr<Card> card = FindAny(cache, id)) cards.push_back(std::move(card));
    }
    return cards;
}

void Replace(Cards<ZUserOnlineVCard>& cache, std::shared_ptr<ZUserOnlineVCard> card) {
    // Overwriting in place keeps one card for each ID in the lists that are filled through here.
    const auto known = std::ranges::find(cache, card->_ID, &ZUserOnlineVCard::_ID);
    if (known == cache.end()) {
        cache.push_back(std::move(card));
    } else {
        *known = std::move(card);
    }
}

void Ask(const std::string& method, ZVCardManager::IDs ids, GameService::Completion completion) {
    GameService::Ask("/data", {{"method", method}, {"listJid", engine::Join(ids, ",")}},
                     std::move(completion));
}

const ZResponse* WithCards(const ZResponse* response) {
    // Callers dereference Data only after this check has passed.
    return response && response->DecodeDataAsDic() ? response : nullptr;
}

// Makes the cards that an answer holds of those that were asked for.
template <class Card>
void TakeCards(const engine::Json& data, ZVCardManager::Found<Card>& found, Cards<Card>& cache) {
    // Goes by the IDs asked for, so other entries of the answer are ignored. An ID that the answer
    // lacks gets no card but stays in invalidIDs.
    for (const std::string& id : found.invalidIDs) {
        const engine::Json* entry = engine::Find(data, id);
        if (!entry || !engine::IsObject(*entry)) continue;
        found.cards.push_back(std::make_shared<Card>(id, *entry));
        // Another query may have brought it meanwhile.
        RemoveByID(cache, id);
        // The cache and the result share the same object, so a change to one shows in the other.
        cache.push_back(found.cards.back());
    }
}

}  // namespace

template <class Card>
void ZVCardManager::Query(std::string method, IDs ids, Cards<Card>& cache,
                          engine::Callback<const Found<Card>&> completion) {
    Found<Card> atHand;
    for (const std::string& id : ids) {
        // The search also erases expired cards, so a query can shrink the cache even if the server
        // then fails to answer.
        if (std::shared_ptr<Card> card = FindFresh(cache, id)) {
            atHand.cards.push_back(std::move(card));
        } else {
            atHand.invalidIDs.push_back(id);
        }
    }
    if (atHand.invalidIDs.empty()) return completion(atHand);
    // The cards at hand are copied because this function has returned when a later answer comes.
    // The cache is captured by reference, which holds as long as the manager lives, since it is
    // one of its members.
    const auto onAnswer = [atHand, &cache, completion](const ZResponse* response) {
        Found<Card> found = atHand;
        found.response = WithCards(response);
        // With an Error above 0 no cards are taken, but the response stays in the result, where
        // the completion can read the error.
        if (found.response && found.response->Error <= 0) TakeCards(*response->Data, found, cache);
        completion(found);
    };
    Ask(method, atHand.invalidIDs, {this, onAnswer});
}

void ZVCardManager::QueryUserVCards(IDs ids, UserCompletion completion) {
    Query("vcard", ids, mListUserVCard, std::move(completion));
}

void ZVCardManager::QueryGuildVCards(IDs ids, GuildCompletion completion) {
    Query("gvcard", ids, mListGuildVCard, std::move(completion));
}

void ZVCardManager::QueryUserOnlineVCards(IDs ids, GameService::Completion completion) {
    const auto onAnswer = [this, completion](const ZResponse* response) {
        if (!WithCards(response)) return completion(nullptr);
        for (const auto& [id, entry] : engine::Members(*response->Data)) {
            if (!engine::IsObject(entry)) continue;
            Replace(mListUserOnlineVCard, std::make_shared<ZUserOnlineVCard>(std::string(id), entry));
        }
        // Runs after the loop, so the completion already finds the new states in the cache.
        completion(response);
    };
    Ask("onlinestat", ids, {this, onAnswer});
}

std::shared_ptr<ZUserVCard> ZVCardManager::GetExistedUserVCard(std::string_view id) const {
    return FindAny(mListUserVCard, id);
}

std::shared_ptr<ZGuildVCard> ZVCardManager::GetExistedGuildVCard(std::string_view id) const {
    return FindAny(mListGuildVCard, id);
}

Cards<ZUserVCard> ZVCardManager::GetExistedUserVCards(IDs ids) const { return FindAll(mListUserVCard, ids); }
Cards<ZGuildVCard> ZVCardManager::GetExistedGuildVCards(IDs ids) const {
    return FindAll(mListGuildVCard, ids);
}

std::shared_ptr<ZUserOnlineVCard> ZVCardManager::GetExistedUserOnlineVCard(std::string_view id) {
    if (std::shared_ptr<ZUserOnlineVCard> player = FindAny(mListUserOnlineVCard, id)) return player;
    std::shared_ptr<ZUserOnlineVCard> bot = GetExistedBotOnlineVCard(id);
    // The bot is put offline only when somebody looks it up here, from TargetOfflineTime on. The
    // cached object itself changes, so GetExistedBotOnlineVCard shows it too from then on.
    if (bot && ZTimeManager::GetServerTimeNow() >= bot->TargetOfflineTime) bot->Offline();
    return bot;
}

std::shared_ptr<ZUserOnlineVCard> ZVCardManager::GetExistedBotOnlineVCard(std::string_view id) const {
    return FindAny(mListBotOnlineVCard, id);
}

void ZVCardManager::CacheUserVCards(const Cards<ZUserVCard>& cards) {
    // Cards with the same ID are not removed, so an older one further ahead still hides the new
    // one.
    mListUserVCard.insert(mListUserVCard.end(), cards.begin(), cards.end());
}

void ZVCardManager::CacheUserVCardsReverse(const Cards<ZUserVCard>& cards) {
    // The block keeps its own order: C, D put before A, B gives C, D, A, B.
    mListUserVCard.insert(mListUserVCard.begin(), cards.begin(), cards.end());
}

void ZVCardManager::CacheGuildVCards(const Cards<ZGuildVCard>& cards) {
    mListGuildVCard.insert(mListGuildVCard.end(), cards.begin(), cards.end());
}

void ZVCardManager::CacheBotOnlineVCards(std::shared_ptr<ZUserOnlineVCard> card) {
    Replace(mListBotOnlineVCard, std::move(card));
}

void ZVCardManager::RemoveUserVCards(IDs ids) {
    for (const std::string& id : ids) RemoveUserVCard(id);
}

void ZVCardManager::RemoveUserVCard(std::string_view id) { RemoveByID(mListUserVCard, id); }
void ZVCardManager::RemoveGuildVCards(std::string_view id) { RemoveByID(mListGuildVCard, id); }
