/*
 * Runs one player's side of a session. A message goes from handle() to respond(), which picks an
 * answer() overload at compile time and lets it change the account through a Context; the login
 * and the platform requests have their own functions and send their own answers. Until login()
 * sets m_account, no other request gets through. After an answer() the account is saved, then
 * notices that differ from those in m_lastSent go out, then the answer and the queued messages.
 * Because unchanged notices are dropped, callers can simply offer all of them again.
 */
#include "server/Player.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "net/game/QuestInfos.h"
#include "server/Boosters.h"
#include "server/Leagues.h"
#include "server/MovableClock.h"
#include "server/Rules.h"
#include "server/Seasons.h"

namespace archery {

Player::Player(Session& session, const ServerSettings& settings, PlayerStore& players, MatchQueue& matchQueue)
    : m_session(session), m_settings(settings), m_players(players), m_matchQueue(matchQueue) {}

void Player::handle(const CMessage& message) {
    // The empty std::type_identity argument only carries the record type, so that the macros below
    // can name it in an ordinary call.
    const auto read = [&]<class Record>(std::type_identity<Record>) {
        const auto record = m_session.read<Record>(message);
        if (!record) throw std::runtime_error("a request without data");
        return record;
    };
    // Everything past this point may dereference m_account. An early request is dropped with a
    // warning, whereas unreadable or unknown ones throw.
    if (!m_account && message.ProtocolID() != C2GSProtocol::LoginReq)
        return log::throttledWarning("Refused a request before the login of peer ", static_cast<int>(m_session.peer()));

    // CLIENT_MESSAGES expands to one case for each listed request. Every generated case returns,
    // so none falls through to the next.
    switch (static_cast<int32_t>(message.ProtocolID())) {
#define WITH_RECORD(id, name) \
    case id:                  \
        return respond(*read(std::type_identity<C##name>{}));
// Without data there is no record type to choose an answer() by, so the number itself becomes part
// of the type.
#define WITHOUT_RECORD(id, name) \
    case id:                     \
        return respond(EmptyRequest<EProtocolID{id}>{});
// Expands to nothing: these messages have no case and end in the default branch, which throws.
#define NOT_ANSWERED(id, name)
        CLIENT_MESSAGES(WITH_RECORD, WITH_RECORD, WITHOUT_RECORD, NOT_ANSWERED)
#undef WITH_RECORD
#undef WITHOUT_RECORD
#undef NOT_ANSWERED
        default:
            throw std::runtime_error("an unknown request");
    }
}

// ---- the login

void Player::login(const CLoginReq& request) {
    if (!request.LoginInfo || m_account) throw std::runtime_error("a login without data, or a second login");
    const CLoginInfo& info = *request.LoginInfo;
    const auto refuse = [&](EErrorCode code) { m_session.send(CLoginAck{code}); };
    // A login error in the settings refuses every login here, before an account is created or
    // looked up.
    if (m_settings.login_error != 0) return refuse(static_cast<EErrorCode>(m_settings.login_error));

    std::string accessKey = info.AccessKey;
    // PID 0 asks for a new account; any other PID must come with one of that account's keys.
    if (info.PID == 0) {
        m_account = m_players.create();
        if (!m_account) return refuse(EErrorCode::INVALID);
        // The store keeps just the hash, so the plain key has to be held here until the answer
        // carries it to the client. It is added before the save below, which makes it last.
        accessKey = m_players.addAccessKey(*m_account);
        m_account->CountryCode = m_settings.country_code;
        // IsUnder16 has a value if the client has just asked about privacy (GDPR). These players have yet to see the
        // terms of use; all others have accepted them.
        m_account->State.Tutorial.TutorialStep = info.IsUnder16 ? ETutorialStep::None : ETutorialStep::Terms;
        // makeContext() dereferences m_account, so it can't be called before the account is set.
        Context first = makeContext();
        fillNewAccount(first);
        if (m_settings.first_stage > 1) moveToStage(first, m_settings.first_stage);
    } else {
        m_account = m_players.findByKey(info.PID, info.AccessKey);
        if (!m_account) return refuse(EErrorCode::COMMON_NOT_EXIST_PLAYER_WITH_PID_AND_ACCESS_KEY);
        Context again = makeContext();
        refreshIfDue(again);
        switchOffUsedUp(again);  // left on if the server ended during a duel
    }
    // If the save fails, a new account is removed from the store again, while an existing one
    // stays there. Clearing m_account puts the session back to its state before the login, so the
    // client may try again.
    if (!m_players.save(*m_account)) {
        if (info.PID == 0) m_players.forget(m_account->PID);
        m_account = nullptr;
        return refuse(EErrorCode::DATABASE_ERROR);
    }

    // Belongings are sent before the answer: the client needs them as soon as it is logged in.
    sendChanges(m_account->Owned);
    m_session.send(CLoginAck{EErrorCode::SUCCESS, m_account->PID, accessKey, m_account->CountryCode});
    sendAllChanges();
    log::info("Player ", m_account->PID, " has logged in");
}

// ---- requests

template <class Request>
static constexpr EProtocolID numberOf(const Request&) {
    return protocolOption<Request>.ProtocolID;
}
// EmptyRequest has its number in its type. This overload is the more specialized one, so it wins
// over the general template for such requests.
template <EProtocolID Id>
static constexpr EProtocolID numberOf(const EmptyRequest<Id>&) {
    return Id;
}

// The return type of the matching answer() decides the path: void means a report that gets no
// reply, anything else is the acknowledgement to send. In both cases the account is refreshed
// first, so that answer() never works on a day or season that has ended.
template <class Request>
void Player::respond(const Request& request) {
    if constexpr (std::is_same_v<Request, CLoginReq>) {
        login(request);
    } else if constexpr (std::is_same_v<Request, CCheckInterlockedPlatformReq>) {
        checkPlatform(request);
    } else if constexpr (std::is_same_v<Request, CInterlockPlatformReq>) {
        linkPlatform(request);
    } else if constexpr (std::is_void_v<decltype(answer(std::declval<Context&>(), request))>) {
        Context context = makeContext();
        refreshIfDue(context);
        answer(context, request);
        saveAndSend(context);
    } else {
        // Declared outside the try block so that a denied request still has an acknowledgement to
        // carry the error code.
        decltype(answer(std::declval<Context&>(), request)) result;
        Context context = makeContext();
        refreshIfDue(context);
        try {
            // The request whose number equals the `refuse` setting is denied before its answer()
            // runs.
            require(static_cast<int32_t>(numberOf(request)) != m_settings.refuse, EErrorCode::INVALID);
            result = answer(context, request);
        } catch (const Denied& denied) {
            // Nothing is rolled back. Whatever answer() changed before it threw is saved and sent
            // below, so an answer() has to make its checks before its changes.
            result.ErrorCode = denied.code;
        }
        // Goes to the front because refreshIfDue() and answer() may have queued messages already,
        // and the answer must precede them. The lambda refers to `result`, so the queue has to be
        // sent before this block ends.
        context.queuedMessages.insert(context.queuedMessages.begin(), [&](Session& session) { session.send(result); });
        saveAndSend(context);
    }
}

// save() throws on failure, which skips both sending steps: the client hears nothing of a change
// that isn't on disk.
void Player::saveAndSend(Context& context) {
    save();
    sendAllChanges();
    for (const auto& send : context.queuedMessages) send(m_session);
}

// The `part` for sendChange(): each ranking has notices of its own.
static int32_t partOf(ERankingType type, int32_t campaignID = 0) {
    // Unique as long as the type is below 10: type 3 of campaign 2 gives 23, and type 3 without a
    // campaign gives 3.
    return static_cast<int32_t>(type) + 10 * campaignID;
}

void Player::sendAllChanges() {
    const DateTime now = MovableClock::now();
    sendChanges(m_account->Owned);
    sendChanges(m_account->State);
    sendChange(questPassSeason(now));
    for (const ERankingType type : {ERankingType::Championship, ERankingType::WinPoint})
        sendChange(rankingSeason(now, type), partOf(type));
    sendCampaignChanges(now);
    // All results are notices of one type. Without a part for each ranking they would overwrite
    // each other in m_lastSent and be sent again on every call.
    for (const auto& result : m_account->Results)
        sendChange(result, partOf(result.RankingType, result.EventQuestCampaignID));
}

void Player::sendMissedMessages() {
    sendAllChanges();
    // Sent without a comparison: DuelEnd stays in the account until update() sees that the session
    // has received everything, so its presence means that it may not have arrived.
    if (m_account->DuelEnd) m_session.send(*m_account->DuelEnd);
}

void Player::sendCampaignChanges(DateTime now) {
    CNotifyEventQuestCampaignInfos campaigns;
    for (const Campaign& campaign : m_account->Campaigns) {
        const int32_t id = campaign.Info.CampaignID;
        sendChange(rankingSeason(CReferenceManager::Instance(), campaign, now),
                   partOf(ERankingType::EventQuestCampaign, id));
        // The record is copied, so the notice holds no pointer into the account.
        campaigns.EventQuestCampaignInfos.push_back(std::make_shared<CEventQuestCampaignInfo>(campaign.Info));
    }
    sendChange(campaigns);
    // A second loop, so that the complete list of campaigns goes out before the quests and tiers
    // of any of them.
    for (const Campaign& campaign : m_account->Campaigns) {
        sendChange(campaign.Quests, campaign.Info.CampaignID);
        sendChange(campaign.Tiers, campaign.Info.CampaignID);
    }
}

// Without a hunt there is nothing to end or save. Messages that abandonHunt() queues are dropped
// with the Context, and a failed save is only logged, as no client is left to tell.
void Player::leave() {
    if (!m_hunt) return;
    Context last = makeContext();
    abandonHunt(last);
    if (!m_players.save(*m_account)) log::warning("Player ", m_account->PID, " could not be saved after leaving");
}

// Updates the account when a day, season or campaign has begun or ended since the last call. True when that was so.
bool Player::refreshIfDue(Context& context) {
    // The first condition matters when the clock has been set back. After a refresh at 10:00 with
    // the next change at midnight, a call at 15:00 does nothing, but one at midnight or at 9:00
    // refreshes.
    if (m_lastRefresh <= context.now && context.now < nextChange(context, m_lastRefresh)) return false;
    m_lastRefresh = context.now;
    closeRankings(m_players, context.tables, context.now);
    refreshAccount(context);
    return true;
}

void Player::update() {
    if (!m_account) return;
    // The end of the duel is kept for sendMissedMessages() until it has surely arrived. The reset
    // is saved at once, since the condition at the end of this method doesn't cover it.
    if (m_account->DuelEnd && m_session.isAllReceived()) {
        m_account->DuelEnd.reset();
        save();
    }
    Context context = makeContext();
    // Both results are stored first. Joined directly with ||, a refresh would keep
    // startReservedChest() from running.
    const bool isRefreshed = refreshIfDue(context);
    const bool hasChestBegun = startReservedChest(context);
    // Set before updateHunt(), so that the hunt is updated with the current state of the
    // connection.
    if (m_hunt && m_hunt->duel) m_hunt->duel->sides[m_hunt->side].isAway = !m_session.isAttached();
    if (m_hunt) updateHunt(context);
    // Writing the file on every call would be too much, so a message in the queue stands for a
    // change: what updateHunt() changes without queuing one is not saved here.
    if (isRefreshed || hasChestBegun || !context.queuedMessages.empty()) saveAndSend(context);
}

// Needs m_account. Every Context has its own time and an empty queue, so messages reach the client
// only if saveAndSend() gets the same Context that they were queued in.
Context Player::makeContext() {
    return {*m_account,          m_hunt,   m_players,    CReferenceManager::Instance(),
            MovableClock::now(), m_random, m_matchQueue, {}};
}

void Player::save() {
    if (!m_players.save(*m_account)) throw std::runtime_error("the player could not be saved");
}

// ---- linked platform accounts

// Knowing a platform id proves nothing, so only the test accounts named in the settings can be linked.
static bool isTestAccount(const ServerSettings& settings, const std::string& platformID) {
    const auto& accounts = settings.linkable_accounts;
    return std::find(accounts.begin(), accounts.end(), platformID) != accounts.end();
}

// Looks through all accounts in the order of their PIDs and returns the first match.
static Account* findLinked(const PlayerStore& players, EPlatformType type, const std::string& platformID) {
    for (const auto& [pid, account] : players.accounts())
        for (const auto& link : account->State.Platforms.InterlockedPlatformInfos)
            if (link->PlatformType == type && link->PlatformID == platformID) return account.get();
    return nullptr;
}

void Player::checkPlatform(const CCheckInterlockedPlatformReq& request) {
    // The answer starts as "not linked" and changes only if an owner is found. An id that isn't a
    // test account therefore gets the same answer as one that nobody has linked.
    CCheckInterlockedPlatformAck ack{EErrorCode::PROFILE_NOT_EXIST_INTERLOCKED_PLATFORM, request.PlatformType};
    const Account* owner = isTestAccount(m_settings, request.PlatformID)
                               ? findLinked(m_players, request.PlatformType, request.PlatformID)
                               : nullptr;
    if (owner) {
        ack.ErrorCode = EErrorCode::SUCCESS;
        const Progress& state = owner->State;
        ack.InterlockedPlatformPlayerInfo =
            std::make_shared<CInterlockedPlatformPlayerInfo>(CInterlockedPlatformPlayerInfo{
                request.PlatformType, request.PlatformID, state.Level.Level,
                profileOf(CReferenceManager::Instance(), *owner)->NickName, state.Duels.Trophy,
                state.Level.MaxUnlockStageID, state.Money.Coin, state.Money.Cash});
    }
    m_session.send(ack);
}

void Player::linkPlatform(const CInterlockPlatformReq& request) {
    if (!isTestAccount(m_settings, request.PlatformID))
        return m_session.send(CInterlockPlatformAck{EErrorCode::INVALID, request.PlatformType});
    // If the id already belongs to an account, no link changes: the client gets the PID and a key
    // of that account, with which it can log in there. Otherwise the id is linked to the current
    // account.
    Account* owner = findLinked(m_players, request.PlatformType, request.PlatformID);
    if (!owner) {
        owner = m_account;
        auto& links = owner->State.Platforms.InterlockedPlatformInfos;
        // An account has at most one link for each platform, so a new id replaces the former one.
        std::erase_if(links, [&](const auto& link) { return link->PlatformType == request.PlatformType; });
        links.push_back(std::make_shared<CInterlockedPlatformInfo>(
            CInterlockedPlatformInfo{request.PlatformType, request.PlatformID}));
    }
    // A new key is only needed to switch to another player's account.
    const std::string accessKey = owner == &*m_account ? "" : m_players.addAccessKey(*owner);
    // The owner may be another player's account, which has just got a new key; without this save
    // the key would be lost on a restart.
    if (!m_players.save(*owner)) throw std::runtime_error("the player could not be saved");
    sendChanges(m_account->State);
    m_session.send(
        CInterlockPlatformAck{EErrorCode::SUCCESS, request.PlatformType, request.PlatformID, owner->PID, accessKey});
}

// ---- telling changes

// The client merges lists of records into those that it has. Entries that it has already got are left out, since some
// screens announce every entry that arrives. A list that replaces the former one is sent whole.
template <class Notice>
static bool replacesLists(const Notice& now, const Notice& before) {
    // These two types always replace the client's lists, whatever they contain.
    if constexpr (std::is_same_v<Notice, CNotifyCardCurationProductInfos> ||
                  std::is_same_v<Notice, CNotifyRankingPrevSeasonResultInfo>)
        return true;
    // A new refresh time means a new day, whose list replaces the old one. Entries that happen to
    // equal yesterday's must then be sent as well.
    if constexpr (requires { now.NextDailyRefreshTime; })
        return now.NextDailyRefreshTime != before.NextDailyRefreshTime;
    if constexpr (requires { now.QuestPassSeasonNum; }) return now.QuestPassSeasonNum != before.QuestPassSeasonNum;
    return false;
}

template <class Notice>
static void leaveOutKnown(Notice& notice, const Notice& before) {
    if (replacesLists(notice, before)) return;
    Notice::eachField([&](std::string_view, auto member) {
        using Field = std::remove_reference_t<decltype(notice.*member)>;
        // True only for lists of pointers to records that can be serialized. All other fields stay
        // in the notice as they are.
        if constexpr (requires(Field list) { CBinaryConverter::Serialize(*list.front()); }) {
            std::vector<Bytes> known;
            for (const auto& record : before.*member) known.push_back(CBinaryConverter::Serialize(*record));
            // Records are compared by their bytes, so one that changed in a single field counts as
            // new. If A and B were sent and the list is now A, a changed B and C, the changed B
            // and C remain.
            std::erase_if(notice.*member, [&](const auto& record) {
                return std::find(known.begin(), known.end(), CBinaryConverter::Serialize(*record)) != known.end();
            });
        }
    });
}

template <class Notice>
void Player::sendChange(const Notice& notice, int32_t part) {
    // The first access creates an empty entry, which marks a notice that has not been sent yet and
    // therefore goes out whole.
    Bytes& lastSent = m_lastSent[{protocolOption<Notice>.ProtocolID, part}];
    Bytes current = CBinaryConverter::Serialize(notice);
    if (current == lastSent) return;
    // Only this copy is shortened. m_lastSent must keep the full version, or the next comparison
    // would take the left out entries for new ones. The former version is read before it is
    // overwritten.
    Notice news = notice;
    if (!lastSent.empty()) leaveOutKnown(news, *CBinaryConverter::Deserialize<Notice>(lastSent));
    lastSent = std::move(current);
    m_session.send(news);
}

// All these notices use part 0, so a part of the account must not hold two notices of the same
// type.
template <class Part>
void Player::sendChanges(const Part& part) {
    forEachField(part, [&](std::string_view, const auto& notice) { sendChange(notice); });
}

}  // namespace archery
