#include "localserver/JsonFile.h"

#include "runtime/value/Json.h"

namespace server {

rt::Value readJson(const rt::File& file)
{
    const auto bytes = file.read();
    if (!bytes) return {};
    try {
        return rt::json::parse(rt::textIn(*bytes));
    } catch (const rt::Error& error) {
        throw rt::Error(file.path() + " is damaged: " + error.text());
    }
}

bool writeJson(const rt::File& file, const rt::Value& value, rt::File::Safety safety)
{
    return file.write(rt::bytesOf(rt::json::write(value)), safety);
}

} // namespace server
