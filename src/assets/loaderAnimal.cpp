/*
 * Answers a request for one animal before GetAnimal returns. The callback gets the caller's own
 * name, ID and arg back with a null object, so it must cope without a model.
 */
#include "assets/loaderAnimal.h"

#include "data/tables/WorldTables.h"

namespace archery {

struct loaderAnimal::loadDataAnimal {};
struct loaderAnimal::loadTexData {};

loaderAnimal::~loaderAnimal() = default;
void loaderAnimal::GetAnimal(const delegateAnimalCallback& callback, int id, const std::string& asset_name, int arg) {
    callback(false, asset_name, id, nullptr, arg);
}
void loaderAnimal::GetAnimals(const delegateAnimalCallback&, const std::vector<const CRefAnimal*>&) {}
bool loaderAnimal::IsLoadComplete() {
    return m_listLoadingData.empty();
}
void loaderAnimal::Clear(bool) {}
void loaderAnimal::ClearPool() {}

}  // namespace archery
