/*
 * Merges trees of level data in place and reaches list elements through paths. CombineObject walks
 * the source's entries, goes down where both sides can merge and otherwise puts the source's value
 * into the destination. For a name that is a path it uses SetArrayObject, which takes one index
 * after another from takeIndex. Since values are shared and not copied, a later change to a merged
 * part can show in the source; CopyObject gives a tree of its own.
 */
#include "world/lib/DataContainer.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace game::world {

namespace {

constexpr double largestIndex = 65535; // paths come from files, and a list grows up to its index

bool canMerge(const rt::Value& dest, const rt::Value& source)
{
    // A list merges only into a list. A plain record may also go into a list, where its names
    // address the elements.
    return source.isArray() ? dest.isArray() : source.isPlainRecord() && (dest.isRecord() || dest.isArray());
}

// Takes "[ 12 ]" off the front of the path; below 0 when something else stands there.
int takeIndex(std::string_view& path)
{
    const auto end = path.find(']');
    if (!path.starts_with('[') || end == path.npos) return -1;
    const auto digits = rt::trim(path.substr(1, end - 1));
    path = rt::trim(path.substr(end + 1));
    // Only digits pass, so "[-1]", "[1.5]" and "[]" are malformed.
    if (digits.empty() || digits.find_first_not_of("0123456789") != digits.npos) return -1;
    if (!path.empty() && !path.starts_with('[')) return -1;
    // The size is checked before the conversion to int, which a longer row of digits would
    // overflow.
    if (rt::toNumber(digits) > largestIndex) throw rt::Error(rt::textOf("the index ", digits, " is too large"));
    return rt::toInt(rt::toNumber(digits));
}

} // namespace

int DataContainer::CombineObject(const rt::Value& dest, const rt::Value& source)
{
    if (dest.isNothing() || source.isNothing()) return 0;
    // A list laid over itself must stop here, or the clear below would empty it before it is read.
    if (dest == source) return 1;
    // Without this, elements of a longer old list would remain behind the new ones.
    if (source.isArray()) dest.clear();
    for (const auto& [name, value] : source.entries()) {
        const bool isPath = name.text().find(']') != std::string::npos;
        // The lookup uses MODE_MAKE, so missing lists on the way are already created here, before
        // the value is stored.
        const auto present = isPath ? SetArrayObject(dest, name.text()) : dest[name];
        if (canMerge(present, value))
            CombineObject(present, value);
        else if (isPath)
            SetArrayObject(dest, name.text(), value, MODE_STORE);
        else
            dest.set(name, value);
    }
    return 1;
}

rt::Value DataContainer::SetArrayObject(const rt::Value& root, std::string_view path, const rt::Value& value, Mode mode)
{
    const auto name = path.substr(0, path.find('['));
    // A path needs a name and then a bracket; "monster" alone gives null.
    if (root.isNothing() || name == path || name.find(']') != name.npos) return nullptr;
    if (root[name].isNothing()) {
        if (mode == MODE_FIND) return nullptr;
        root.set(name, rt::array());
    }

    auto reached = root[name];
    // For "monster[2][0]" the first round takes 2 and leaves "[0]", the second takes 0 and leaves
    // nothing, which marks the last step.
    for (path.remove_prefix(name.size()); !path.empty();) {
        const int index = takeIndex(path);
        if (index < 0 || !(reached.isArray() || reached.isRecord())) return nullptr;
        const bool isMissing = reached[index].isNothing(), isLast = path.empty();
        if (isMissing && mode == MODE_FIND) return nullptr;
        // A missing step on the way becomes an empty list, a missing end gets the value. An end
        // that exists is replaced only with MODE_STORE.
        if (isMissing || (isLast && mode == MODE_STORE)) reached.set(index, isLast ? value : rt::array());
        reached = reached[index];
    }
    return reached;
}

rt::Value DataContainer::ArrayMerge(const rt::Value& dest, const rt::Value& source)
{
    if (dest.isNothing() || source.isNothing()) return nullptr;
    dest.append(source);
    return dest;
}

} // namespace game::world
