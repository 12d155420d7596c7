/*
 * Keeps all accounts in memory and mirrors each in a JSON file named after its PID. The
 * constructor loads the folder once; from then on lookups use the map alone, and files are only
 * written. Accounts belong to the map, so the pointers handed out stay valid until forget() or the
 * end of the store. Changes made through them reach the disk with save(), or with saveLater()
 * followed by calls of savePending().
 */
#include "server/PlayerStore.h"

#include <openssl/crypto.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <chrono>

#include "engine/base/Json.h"
#include "engine/base/Log.h"

namespace archery {

static constexpr size_t MaxKeys = 8;  // one for each device that the player uses

// Two digits for each byte, the high half first: the byte 0xA3 becomes "a3".
static std::string hex(const unsigned char* bytes, size_t count) {
    std::string text;
    for (size_t i = 0; i < count; ++i) {
        text += "0123456789abcdef"[bytes[i] >> 4];
        text += "0123456789abcdef"[bytes[i] & 15];
    }
    return text;
}

std::string randomHex(size_t count) {
    std::vector<unsigned char> bytes(count);
    // Throws rather than going on with predictable bytes, as access keys are made from them. The
    // text has two characters per byte, so 16 bytes give 32.
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) throw std::runtime_error("no secure random numbers");
    return hex(bytes.data(), count);
}

// The keys are long and random: a plain hash is safe without salt.
static std::string hashOf(std::string_view accessKey) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(accessKey.data()), accessKey.size(), digest);
    return hex(digest, sizeof digest);
}

PlayerStore::PlayerStore(fs::path folder, size_t maxPlayers) : m_folder(std::move(folder)), m_maxPlayers(maxPlayers) {
    fs::create_directories(m_folder);
    for (const auto& entry : fs::directory_iterator(m_folder))
        if (entry.path().extension() == ".json") load(entry.path());
    log::info("Players: ", m_accounts.size());
}

void PlayerStore::load(const fs::path& file) {
    const int64_t pid = std::strtoll(file.stem().c_str(), nullptr, 10);
    m_nextPid = std::max(m_nextPid, pid + 1);  // unreadable files keep their ids, too
    // A file with bad JSON costs only that one player: it is logged, and loading goes on with the
    // next.
    try {
        auto account = std::make_unique<Account>();
        fromJson(parseJson(readFile(file).value_or("")), *account);
        // save() derives the file name from the PID inside, so a file under another name would end
        // up overwriting a different player's.
        if (account->PID != pid) throw JsonError("it belongs to another player");
        uint8_t& division = account->Season.WinPointDivision;
        if (division == 0) division = account->WinPointDivision;  // a file from an older version
        m_accounts[pid] = std::move(account);
    } catch (const JsonError& error) {
        log::error("Cannot read the player ", file.string(), ": ", error.what());
    }
}

Account* PlayerStore::create() {
    if (m_accounts.size() >= m_maxPlayers) return nullptr;
    auto account = std::make_unique<Account>();
    // The counter only rises, so the number of a forgotten account isn't given out again while the
    // server runs.
    account->PID = m_nextPid++;
    return (m_accounts[account->PID] = std::move(account)).get();
}

// Destroys the account, so the caller must drop its own pointer, as Player::login() does.
void PlayerStore::forget(int64_t pid) {
    m_accounts.erase(pid);
}

Account* PlayerStore::find(int64_t pid) const {
    const auto found = m_accounts.find(pid);
    return found == m_accounts.end() ? nullptr : found->second.get();
}

// An unknown PID and a wrong key both give null. The sizes are compared first because
// CRYPTO_memcmp reads the same number of bytes from both; its duration doesn't depend on where
// they differ.
Account* PlayerStore::findByKey(int64_t pid, std::string_view accessKey) const {
    Account* account = find(pid);
    if (!account) return nullptr;
    const std::string hash = hashOf(accessKey);
    for (const std::string& known : account->AccessKeyHashes)
        if (known.size() == hash.size() && CRYPTO_memcmp(known.data(), hash.data(), hash.size()) == 0) return account;
    return nullptr;
}

std::string PlayerStore::addAccessKey(Account& account) {
    std::string key = randomHex(16);
    account.AccessKeyHashes.push_back(hashOf(key));
    // New keys go to the end, so the first is the oldest: a ninth key pushes it out, and the
    // device that uses it can't log in any more. The caller has to save the account.
    if (account.AccessKeyHashes.size() > MaxKeys) account.AccessKeyHashes.erase(account.AccessKeyHashes.begin());
    return key;
}

void PlayerStore::savePending() {
    // The time is checked before each file, not during it, so a call can exceed the 20
    // milliseconds by one write.
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(20);
    while (!m_unsaved.empty() && std::chrono::steady_clock::now() < end) {
        const int64_t pid = *m_unsaved.begin();
        // Removed before the lookup: a PID whose account has been forgotten would otherwise stay
        // first in the set and hold up the loop.
        m_unsaved.erase(pid);
        if (const Account* account = find(pid); account && !save(*account))
            log::warning("Player ", pid, " could not be saved after a season");
    }
}

bool PlayerStore::save(const Account& account) {
    // This write includes all changes that were waiting. If it fails, the account is not queued
    // again; the caller learns of it from the result.
    m_unsaved.erase(account.PID);
    return writeFile(fileOf(account.PID), formatJson(toJson(account)), FileAccess::OwnerOnly);
}

}  // namespace archery
