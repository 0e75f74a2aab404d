// A tree that outlives any kill of the server. Its file begins with one line of JSON that holds all of it, and each
// later line holds one change. So keeping a change costs as much as the change is large, however large the tree is.
#pragma once

#include "runtime/io/File.h"
#include "runtime/value/Value.h"

namespace server {

class Ledger
{
public:
    using Path = std::vector<rt::Key>;

    explicit Ledger(rt::File file); // a damaged file throws, and stays as it is

    const rt::Value& tree() const { return tree_; } // undefined while nothing was ever kept
    const rt::File& file() const { return file_; }

    void set(Path path, const rt::Value& value); // to a copy; the records on the way are made
    void save();                                 // all that was set since the last time, or none of it. Throws
    void tidy();                                 // the same, leaves a file of one line, and waits for the disk

private:
    void note(Path& path, const rt::Value& held, const rt::Value& value);
    void apply(const rt::Value& step);
    void writeWhole();

    rt::File file_;
    rt::Value tree_;
    rt::Value steps_ = rt::array(); // not saved yet: [[key, ...], value], without a value for what is gone
    std::size_t wholeSize_ = 0, changesSize_ = 0;
    bool canGoOn_ = false; // the file ends with a whole line
};

} // namespace server
