// Reads the data files of scenes, levels and roles, and stands for the folder in which one of them lies.
//
// The first bytes tell the form: "GD" and one AMF3 value; "GE", the compact form; JSON that begins with "{"; any other
// text is the source of a script class, which runs only as the makers of the game delivered it.
#pragma once

#include "runtime/io/Zip.h"
#include "runtime/media/Bitmap.h"
#include "runtime/media/Sound.h"
#include "runtime/value/ByteBuffer.h"

namespace game::world {

class Config;

struct ConfigSource
{
    std::string baseURL{};              // what a url without "/" lies in
    std::shared_ptr<rt::Zip> baseZip{}; // of that base; looked into first
    rt::Value data{};                   // the content itself: then nothing is read, and the answer comes at once
    rt::Handler<void(Config&)> callback{};
    int syn = 1; // 0: the answer comes a frame later
    std::string dataname = "/data";
    std::string className{};
};

class Config final : public rt::Counted
{
public:
    static constexpr auto NAME = "Config";

    // Throws for what does not decode. The url is that of the file or of its folder.
    static rt::Value ParserStream(const rt::Ref<rt::ByteBuffer>& bytes, const std::string& url = {},
                                  const std::string& className = {});

    // A name without "/" lies in the folder, if there is one.
    static std::string pathOf(const std::string& name, const std::string& folder);

    void Init(const std::string& url, const ConfigSource& source = {}); // once
    void Release();

    enum Format
    {
        FORMAT_RECORD,
        FORMAT_SCRIPT // and all else that is no plain record
    };
    const std::string& url() const { return url_; }
    const std::shared_ptr<rt::Zip>& baseZip() const { return source_.baseZip; }
    const rt::Value& data() const { return data_; }     // nothing after a failure
    const std::string& error() const { return error_; } // which this tells of
    Format format() const { return format_; }

    // --- The files beside it. Missing ones give none.
    std::string GetResourceURL(const std::string& name) const { return pathOf(name, url_); }
    rt::Value LoadText(const std::string& name) const;
    rt::Ref<rt::ByteBuffer> LoadBinary(const std::string& name) const;
    rt::Ref<rt::Sound> LoadSound(const std::string& name) const;
    using PhotoHandler = rt::Handler<void(const rt::Ref<rt::Bitmap>& picture, const std::string& error)>;
    void LoadPhoto(const std::string& name, const PhotoHandler& callback);

private:
    rt::Ref<rt::ByteBuffer> read() const;
    void decode(const rt::Ref<rt::ByteBuffer>& bytes);
    void onPhoto(const std::string& name, const rt::Ref<rt::Bitmap>& picture);

    std::string url_, error_;
    ConfigSource source_;
    rt::Value data_;
    Format format_ = FORMAT_RECORD;
    std::map<std::string, std::vector<PhotoHandler>> waitingForPhoto_;
};

} // namespace game::world
