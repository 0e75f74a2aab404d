// Tells whether code has changed, by the object files that the linker would need for it. Unlike the sources, these
// stay the same when a comment changes, and differ when a compiler or an option does.
#pragma once

#include "runtime/prelude.h"

namespace content {

class CodeSums
{
public:
    explicit CodeSums(const std::vector<std::string>& objectFiles);

    // A sum of the files that define these symbols, of those that define what they use, and so on.
    std::string reachedFrom(const std::vector<std::string>& symbols);

private:
    struct Object
    {
        std::string path, sum;
        std::vector<std::string> uses;
    };
    void add(const std::string& path);

    std::vector<Object> objects_;
    std::unordered_map<std::string, std::size_t> definedIn_;
};

} // namespace content
