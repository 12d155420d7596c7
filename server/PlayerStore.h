#pragma once

// All accounts, one JSON file each. Files are replaced in one step: even after a crash, each account is as it was after
// its last complete change. Of access keys only the hashes are stored.

#include <map>
#include <memory>
#include <set>

#include "engine/base/Files.h"
#include "server/Account.h"

namespace archery {

class PlayerStore {
public:
    PlayerStore(fs::path folder, size_t maxPlayers);

    // Null when the server takes no more players. The first save() writes the new account's file.
    Account* create();
    void forget(int64_t pid);  // removes an account that was never saved
    Account* find(int64_t pid) const;
    Account* findByKey(int64_t pid, std::string_view accessKey) const;
    bool save(const Account& account);
    // For changes to many accounts at once that would simply be repeated if the server ended before they are saved.
    // savePending() writes the files bit by bit.
    void saveLater(const Account& account) { m_unsaved.insert(account.PID); }
    void savePending();

    // Adds an access key to the account and returns it. Only its hash is kept.
    std::string addAccessKey(Account& account);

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
