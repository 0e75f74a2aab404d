/*
 * Copies a file's bytes to the first numbered name that is free, leaving the file itself to the
 * caller.
 */
#include "runtime/io/SetAside.h"

#include "runtime/value/Convert.h"

namespace rt {

bool setAside(const File& file, const Bytes& bytes)
{
    for (int number = 1;; ++number) {
        const File copy = File::beside(textOf(file.name(), ".damaged", number));
        if (copy.exists() && copy.read() == bytes) return true; // at an earlier start
        // Other bytes under this number are an earlier damage and are kept; the next number is
        // tried.
        if (copy.exists()) continue;
        if (!copy.write(bytes, File::Safety::durable)) return false;
        note("File", "a damaged file was set aside as " + copy.name());
        return true;
    }
}

} // namespace rt
