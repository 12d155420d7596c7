/*
 * Loads and saves a player's secrets through a file that either contains them or names a keyring
 * entry. ownEntry() tells whether the named entry belongs to this folder, and saveInService()
 * creates a new one if it does not. When the keyring cannot save, save() writes the secrets into
 * the file instead, and the next load() takes them from there.
 */
#include "platform/SecretStore.h"

#include <random>

#include "engine/base/Json.h"
#include "engine/base/Log.h"

namespace archery {

// Keys in the file while the keyring has the secrets: the id of the keyring's entry, and the folder that owns it. If
// the file was moved or copied here, another folder may still need its entry.
static const std::string Entry = "keyring";
static const std::string Folder = "folder";

static std::string newId() {
    std::random_device random;
    return log::join(std::hex, random(), random(), random(), random());
}

SecretStore::SecretStore(const fs::path& file, std::unique_ptr<SecretService> service)
    : m_service(std::move(service)), m_file(file) {
    std::error_code ignored;
    // The canonical form gives a folder the same text however its path was written, and the folder
    // need not exist yet.
    m_folder = fs::weakly_canonical(file.parent_path(), ignored).string();
}

std::optional<Secrets> SecretStore::readFile() const {
    std::error_code error;
    // A failed check must not pass for a missing file, which means that nobody has played.
    if (!fs::exists(m_file, error) && !error) return Secrets();
    try {
        Secrets values;
        fromJson(parseJson(engine::readFile(m_file).value_or("")), values);
        return values;
    } catch (const JsonError& problem) {
        log::error("cannot read the player data in ", m_file.string(), ": ", problem.what());
        return std::nullopt;
    }
}

bool SecretStore::writeFile(const Secrets& values) const {
    return engine::writeFile(m_file, formatJson(toJson(values)), FileAccess::OwnerOnly);
}

std::string SecretStore::ownEntry() const {
    const auto file = readFile();
    const bool isOwn = file && file->contains(Entry) && file->contains(Folder) && file->at(Folder) == m_folder;
    return isOwn ? file->at(Entry) : "";
}

std::optional<Secrets> SecretStore::load() {
    if (m_file.empty()) return m_inMemory;
    const auto file = readFile();
    if (!file || !file->contains(Entry)) return file;
    const auto secrets = m_service ? m_service->load(file->at(Entry)) : std::nullopt;
    // The file promises a player, so an empty entry is a failure here and not a new player.
    if (!secrets || secrets->empty()) {
        log::error("the keyring did not return the player data for ", m_file.string());
        return std::nullopt;
    }
    // The entry belongs to another folder, so this one gets its own copy under a new id. If that
    // fails, the secrets already read are still returned.
    if (ownEntry().empty()) saveInService(*secrets);
    return secrets;
}

bool SecretStore::save(const Secrets& secrets) {
    if (!m_file.empty()) return saveInService(secrets) || writeFile(secrets);
    m_inMemory = secrets;
    return true;
}

bool SecretStore::saveInService(const Secrets& secrets) {
    if (!m_service) return false;
    const std::string known = ownEntry();
    if (!known.empty()) return m_service->save(known, secrets);
    const std::string id = newId();
    if (!m_service->save(id, secrets)) return false;
    // The file is written after the keyring, so that it does not name an entry that was never
    // stored.
    if (writeFile({{Entry, id}, {Folder, m_folder}})) return true;
    m_service->remove(id);
    return false;
}

void SecretStore::remove() {
    m_inMemory.clear();
    // The id is in the file, so it has to be read before the file is deleted.
    if (const std::string entry = ownEntry(); m_service && !entry.empty()) m_service->remove(entry);
    std::error_code error;
    if (!m_file.empty() && !fs::remove(m_file, error) && error)
        log::error("cannot remove ", m_file.string(), ": ", error.message());
}

SecretStore& secrets() {
    static SecretStore store;
    return store;
}

}  // namespace archery
