#include "localserver/JsonFile.h"

#include "runtime/value/Json.h"

namespace server {

rt::Value readJson(const rt::File& file)
{
    const auto bytes = readIfThere(file);
    return bytes ? parseFrom(file, rt::textIn(*bytes)) : rt::Value();
}

void writeJson(const rt::File& file, const rt::Value& value) { writeText(file, rt::json::write(value)); }

void writeText(const rt::File& file, std::string_view text)
{
    if (!file.write(rt::bytesOf(text), rt::File::Safety::durable)) throw rt::Error(file.path() + " cannot be written");
}

std::optional<rt::Bytes> readIfThere(const rt::File& file)
{
    auto bytes = file.read();
    if (!bytes && file.exists()) throw rt::Error(file.path() + " cannot be read");
    return bytes;
}

rt::Value parseFrom(const rt::File& file, std::string_view json)
{
    try {
        return rt::json::parse(json);
    } catch (const rt::Error& error) {
        damaged(file, error.text());
    }
}

void damaged(const rt::File& file, std::string_view how)
{
    throw rt::Error(file.path() + " is damaged: " + std::string(how));
}

} // namespace server
