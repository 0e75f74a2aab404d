// Trees of data by dotted path, and the texts and bytes in which they travel.
//
//     FunLib::GetValueFromObjByPath(hero, "skills.0.id")
//
// A step is a key of a record or a position in an array; a key that holds a dot cannot be named. Whatever is not found
// or cannot be read gives null.
#pragma once

#include "basic/ApplicationConfigure.h"
#include "utils/data/Base64.h"
#include "utils/filesystem/FileEditorLite.h"

namespace game {

class FunLib
{
public:
    // --- Reading. Without a path it is the tree itself. The forms with Str give a text; those with 3 join the pieces
    // as they are.
    static rt::Value GetValueFromObjByPath(const rt::Value& obj, std::string_view path = {});
    static rt::Value GetValueFromObjByPathStr(const rt::Value& obj, std::string_view path = {});
    static rt::Value GetValueFromObjByPath3(const rt::Value& obj, std::string_view path0 = {},
                                            std::string_view path1 = {}, std::string_view path2 = {});
    static rt::Value GetValueFromObjByPath3Str(const rt::Value& obj, std::string_view path0 = {},
                                               std::string_view path1 = {}, std::string_view path2 = {});

    // --- Changing
    static bool DltNodeFromObjByPath(const rt::Value& obj, std::string_view path); // whether it was there
    // Puts a value in the place of another. False for what is not truthy: such values cannot be stored with it.
    static bool ChangeValueFromObjByPath(const rt::Value& obj, const rt::Value& value, std::string_view path);
    static void DltObj(const rt::Value& obj); // empties a tree for all who hold it or a part of it

    // --- Keeping two trees alike. They give the paths of what they changed, in that order.
    // Merges two records; anything else replaces what stands there, and records are made on the way to it. The list is
    // added to when one is given, and its new paths begin with headPath.
    static rt::Value AddValueToObj(const rt::Value& obj, const rt::Value& value, std::string_view path = {},
                                   std::string_view headPath = {}, const rt::Value& arr = {});
    // Removes what the second record lacks.
    static rt::Value deleteDifferenceNoteFromAObjByBObj(const rt::Value& aObj, const rt::Value& bObj,
                                                        std::string_view path = {});
    static rt::Value cloneObj(const rt::Value& aObj, const rt::Value& bObj); // makes the first like the second
    static rt::Value cloneObject(const rt::Value& aObj);                     // a copy, which may hold itself

    // --- The client's own JSON, which knows only records and arrays, and reads true and false as 1 and 0
    static rt::Value JsonParse(std::string_view str);
    static rt::Value parse(std::string_view str); // throws on text that breaks off or lacks a value
    static rt::Value JsonStringify(const rt::Value& obj);
    static rt::Value PhpParse(const rt::Ref<rt::ByteBuffer>& byteArr); // compressed; what was read is cleared
    static rt::Value phpParseOld(const rt::Ref<rt::ByteBuffer>& byteArr) { return PhpParse(byteArr); }

    // --- One value at the position of a buffer, which is cleared whatever comes of it
    static rt::Value stringBytesToObj(const rt::Ref<rt::ByteBuffer>& bytes); // JSON behind its length in 16 bits
    static rt::Value bytesToObj(const rt::Ref<rt::ByteBuffer>& bytes);       // AMF3

    // --- Encodings. Requests are written in an alphabet of their own, all else in the standard one: what Base64Encode
    // writes by itself, Base64Decode reads only when it is given that alphabet.
    static rt::Value Base64Encode(std::string_view data,
                                  std::string_view base64_chars = ApplicationConfigure::BASE64_CHARS_Encode);
    static rt::Value Base64Decode(std::string_view data, std::string_view base64_chars = Base64::BASE64_CHARS);
    // MD5::hash of both texts together.
    static rt::Value MD5Encode(std::string_view data, std::string_view md5_chars = {});
    static rt::Value PhpStringify(const rt::Value& obj); // as the body of a web request, signed

    // --- Whole files, as FileEditorLite has them
    static rt::Value getFileData(const rt::File& file) { return FileEditorLite::readBinary(file); }
    static rt::Value getFileString(const rt::File& file) { return FileEditorLite::readString(file); }
    static rt::Value getFileObject(const rt::File& file) { return FileEditorLite::readObject(file); }
    static void writeFileObject(const rt::File& file, const rt::Value& data)
    {
        FileEditorLite::writeObject(file, data);
    }
    static void writeFileString(const rt::File& file, std::string_view data)
    {
        FileEditorLite::writeString(file, data);
    }
    // A path inside the program's roots; the handler hears null for what is missing or damaged.
    static void readObjFromLocalFile(std::string_view url, const rt::Handler<void(const rt::Value&)>& handler);
};

} // namespace game
