#include "utils/data/ObjectUtils.h"

namespace game {

namespace {
bool isTree(const rt::Value& value) { return value.isRecord() || value.isArray(); }
} // namespace

void ObjectUtils::copyTo(const rt::Value& sObj, const rt::Value& gObj)
{
    for (const auto& [key, value] : sObj.entries()) {
        if (!isTree(value)) {
            gObj.set(key, value);
            continue;
        }
        if (!isTree(gObj[key])) gObj.set(key, rt::record());
        copyTo(value, gObj[key]);
    }
}

} // namespace game
