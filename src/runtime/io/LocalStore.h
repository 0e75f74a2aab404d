// Settings: one record that is changed in place and kept between runs, with the kinds of its values.
#pragma once

#include "runtime/io/File.h"
#include "runtime/value/Value.h"

namespace rt {

class LocalStore final : public Counted
{
public:
    // The same name gives the same store, which is written once more when the program ends.
    static Ref<LocalStore> open(const std::string& name);

    // Throws when what is stored cannot be read and must not be overwritten. What is damaged is set aside, and the
    // store begins anew.
    explicit LocalStore(File file);

    bool wasDamaged = false;
    const Value data; // handlers and objects in it are not stored
    bool flush();     // writes now and tells success
    // The same by a worker: a busy disk may take seconds, and the game goes on.
    void flushLater(const Handler<void(bool written)>& done);

private:
    const File file_;
    const std::string path_; // asking the file would wait for the worker
    Bytes written_;          // empty while a worker has not answered
    int writes_ = 0;
};

} // namespace rt
