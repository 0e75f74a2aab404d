#include "runtime/io/LocalStore.h"

#include "runtime/app/App.h"
#include "runtime/io/SetAside.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Convert.h"

namespace rt {

namespace {

Value load(const File& file, bool& wasDamaged)
{
    if (!file) throw Error("there is no place for settings");
    if (!file.exists()) return record();
    const auto bytes = file.read();
    if (!bytes) throw Error("the settings cannot be read");
    const Value stored = attempt([&] { return amf3::decode(*bytes); }, {});
    if (stored.isRecord()) return stored;
    if (!setAside(file, *bytes)) throw Error("damaged settings cannot be set aside");
    wasDamaged = true;
    return record();
}

} // namespace

Ref<LocalStore> LocalStore::open(const std::string& name)
{
    static auto& stores = *new std::map<std::string, Ref<LocalStore>>;
    Ref<LocalStore>& store = stores[name];
    if (store) return store;
    store = make<LocalStore>(File::beside(name + ".settings"));
    App::instance().atEnd([store] { store->flush(); });
    return store;
}

LocalStore::LocalStore(File file) : data(load(file, wasDamaged)), file_(std::move(file)) {}

bool LocalStore::flush()
{
    return guarded("LocalStore", [this] {
        Bytes bytes = amf3::encode(data);
        if (bytes == written_) return true;
        if (!file_.write(bytes, File::Safety::durable)) return false;
        written_ = std::move(bytes);
        return true;
    });
}

} // namespace rt
