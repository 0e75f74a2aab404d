/*
 * Keeps a record in memory and writes it as AMF3 when its encoded form differs from written_, the
 * bytes last known to be on disk. Both ways of writing count in writes_, which tells a worker's
 * late answer from the newest one.
 */
#include "runtime/io/LocalStore.h"

#include "runtime/app/App.h"
#include "runtime/io/FileWriter.h"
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
    // Failed decoding gives null, which is handled like any other value that is no record.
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
    // If loading throws, the entry stays empty, and the next open() tries again.
    store = make<LocalStore>(File::beside(name + ".settings"));
    App::instance().atEnd([store] { store->flush(); });
    return store;
}

// Members are set in the order of their declaration, so load() uses the file before it is moved
// away.
LocalStore::LocalStore(File file) : data(load(file, wasDamaged)), file_(std::move(file)), path_(file_.path()) {}

bool LocalStore::flush()
{
    return guarded("LocalStore", [this] {
        Bytes bytes = amf3::encode(data);
        if (bytes == written_) return true;
        ++writes_;
        if (!file_.write(bytes, File::Safety::durable)) return false;
        written_ = std::move(bytes);
        return true;
    });
}

void LocalStore::flushLater(const Handler<void(bool)>& done)
{
    Bytes bytes = guarded("LocalStore", [this] { return amf3::encode(data); });
    if (bytes.empty() || bytes == written_) return done(!bytes.empty());
    written_.clear();
    const auto answer = handler(this, [this, bytes, done, number = ++writes_](bool written) {
        // With writes 1 and 2 under way, the answer to 1 finds writes_ at 2 and leaves written_
        // empty.
        if (written && number == writes_) written_ = bytes; // else newer ones have been written since
        done(written);
    });
    FileWriter::instance().write(path_, std::move(bytes), answer, File::Safety::durable);
}

} // namespace rt
