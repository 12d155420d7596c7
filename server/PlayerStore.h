#pragma once

// All accounts, one readable file each. A file is replaced in one step, so that whatever ends the
// server, each account is as it was after its last complete change. Access keys are kept as hashes.

#include <map>
#include <memory>
#include <set>

#include "engine/base/Files.h"
#include "server/Account.h"

namespace archery {

class PlayerStore {
public:
    PlayerStore(fs::path folder, size_t maxPlayers);

    // A new account's file appears at its first save(). Null when the server takes no more players.
    Account* create();
    void forget(int64_t pid);  // one that was never saved
    Account* find(int64_t pid) const;
    Account* findByKey(int64_t pid, std::string_view accessKey) const;
    bool save(const Account& account);
    // For what happens to many at once and would happen again if the server ended now: the files follow bit by bit.
    void saveLater(const Account& account) { m_unsaved.insert(account.PID); }
    void saveSome();

    // Another key for this account; the only time it is readable.
    std::string giveAccessKey(Account& account);

    const auto& accounts() const { return m_accounts; }

private:
    void load(const fs::path& file);
    fs::path fileOf(int64_t pid) const { return m_folder / (std::to_string(pid) + ".json"); }

    fs::path m_folder;
    size_t m_maxPlayers;
    std::map<int64_t, std::unique_ptr<Account>> m_accounts;
    std::set<int64_t> m_unsaved;
    int64_t m_nextPid = 1001;
};

std::string randomHex(size_t bytes);  // from a secure source

}  // namespace archery
