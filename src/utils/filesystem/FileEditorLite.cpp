#include "utils/filesystem/FileEditorLite.h"

#include "utils/resource/ResourceData.h"

namespace game {

namespace {

rt::Value read(const rt::File& file, DataType type)
{
    if (!file.exists() || file.isFolder()) return nullptr;
    const auto bytes = file.read();
    if (!bytes) throw rt::Error("\"" + file.name() + "\" cannot be read");
    return decodeData(type, *bytes);
}

void write(const rt::File& file, DataType type, const rt::Value& data)
{
    if (!file || !data.truthy()) return;
    if (!file.write(encodeData(type, data))) throw rt::Error("\"" + file.name() + "\" cannot be written");
}

} // namespace

rt::Value FileEditorLite::readBinary(const rt::File& file) { return read(file, DataType::binary); }
rt::Value FileEditorLite::readObject(const rt::File& file) { return read(file, DataType::object); }
rt::Value FileEditorLite::readString(const rt::File& file) { return read(file, DataType::string); }

rt::Value FileEditorLite::readObjectString(const rt::File& file)
{
    const auto text = readString(file);
    return rt::attempt([&] { return decodeData(DataType::stringObject, rt::bytesOf(text.text())); }, nullptr);
}

void FileEditorLite::writeBinary(const rt::File& file, const rt::Ref<rt::ByteBuffer>& data)
{
    write(file, DataType::binary, data);
    if (file && data) data->clear();
}

void FileEditorLite::writeObject(const rt::File& file, const rt::Value& data) { write(file, DataType::object, data); }
void FileEditorLite::writeString(const rt::File& file, std::string_view data) { write(file, DataType::string, data); }

void FileEditorLite::writeObjectString(const rt::File& file, const rt::Value& data)
{
    write(file, DataType::stringObject, data);
}

} // namespace game
