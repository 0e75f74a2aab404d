#include "world/utils/Config.h"

#include "runtime/media/Picture.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"
#include "utils/resource/Resources.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/lib/FightDataDecode.h"
#include "world/lib/ScriptClassManager.h"

namespace game::world {

namespace {

// Reading a missing file would write a line into the log. Whoever needs the file writes one himself.
rt::Value readIfThere(const std::string& path, DataType type)
{
    return Resources::hasData(path) ? Resources::readData(Config::NAME, path, type) : rt::Value();
}

bool isAsDelivered(rt::ByteView bytes, const std::string& path)
{
    if (!Resources::hasData(path)) return false;
    const auto delivered = Resources::readChecked(Config::NAME, path, DataType::binary).as<rt::ByteBuffer>();
    return delivered && std::ranges::equal(delivered->view(), bytes);
}

rt::Value instanceOf(std::string_view source, const std::string& key, const std::string& className)
{
    auto& classes = ScriptClassManager::instance();
    auto name = classes.GetClassName(key);
    if (name.empty()) name = classes.AddCode(source, key);
    const auto object = classes.NewClass(name, className);
    if (name.empty() || !object) throw rt::Error("the script does not compile");
    return object;
}

rt::Value parseDataFile(rt::ByteView bytes, const std::string& path, const std::string& key,
                        const std::string& className)
{
    const auto start = rt::textIn(bytes).substr(0, 2);
    if (start == "GD") return rt::amf3::decode(bytes.subspan(2));
    if (start == "GE") return FightDataDecode::Decode(bytes);

    const auto text = rt::toUtf8(bytes);
    const auto first = text.find_first_not_of(" \t\n");
    if (first == text.npos || text[first] == '{') return rt::json::parse(text);
    if (!isAsDelivered(bytes, path)) throw rt::Error("the script is not the one that was delivered");
    return instanceOf(text, key, className);
}

} // namespace

rt::Value Config::ParserStream(const rt::Ref<rt::ByteBuffer>& bytes, const std::string& url,
                               const std::string& className)
{
    if (!bytes) return {};
    const auto inFolder = url + ConfigSource().dataname;
    return parseDataFile(bytes->view(), !url.empty() && Resources::hasData(inFolder) ? inFolder : url, url, className);
}

std::string Config::pathOf(const std::string& name, const std::string& folder)
{
    return folder.empty() || name.find('/') != name.npos ? name : folder + "/" + name;
}

// --- The data file

void Config::Init(const std::string& url, const ConfigSource& source)
{
    const rt::Ref<Config> alive(this);
    source_ = source;
    url_ = pathOf(url, source.baseURL);
    if (!source.data.isNothing()) {
        data_ = source.data;
        return source.callback(*this);
    }
    const auto bytes = rt::guarded(NAME, [&] { return read(); });
    if (source.syn) return decode(bytes);
    DelayCall::addFrameEvtFun(NAME, rt::function(this, &Config::decode), 1, 1, 1, {bytes}, false);
}

rt::Ref<rt::ByteBuffer> Config::read() const
{
    if (const auto& zip = source_.baseZip; zip && url_.starts_with(source_.baseURL)) {
        const auto name = url_.substr(std::min(source_.baseURL.size() + 1, url_.size())) + source_.dataname;
        const auto entry = std::ranges::find(zip->entries(), name, &rt::Zip::Entry::name);
        if (entry != zip->entries().end())
            return rt::make<rt::ByteBuffer>(zip->read(std::size_t(entry - zip->entries().begin())));
    }
    return readIfThere(url_ + source_.dataname, DataType::binary).as<rt::ByteBuffer>();
}

void Config::decode(const rt::Ref<rt::ByteBuffer>& bytes)
{
    std::string reason;
    try {
        if (bytes) data_ = parseDataFile(bytes->view(), url_ + source_.dataname, url_, source_.className);
    } catch (const rt::Error& error) {
        reason = ": " + error.text();
    }
    if (data_.isNothing()) {
        error_ = "加载资源错误" + url_ + reason;
        Log::print(NAME, error_);
    } else {
        format_ = data_.isPlainRecord() ? FORMAT_RECORD : FORMAT_SCRIPT;
    }
    const auto callback = source_.callback; // which may release this
    callback(*this);
}

void Config::Release()
{
    if (const auto object = data_.as<script::DY>(); object && format_ == FORMAT_SCRIPT) {
        ScriptClassManager::instance().ReleaseClass(object);
        if (!EquipPerforJudge::ResourceAlwaysInMemory(url_)) ScriptClassManager::instance().DelCode(url_);
    }
    data_ = {};
    source_ = {};
    url_.clear();
    waitingForPhoto_.clear();
    endLife(); // and with it what was to come later
}

// --- The files beside it

rt::Value Config::LoadText(const std::string& name) const
{
    return readIfThere(GetResourceURL(name), DataType::string);
}

rt::Ref<rt::ByteBuffer> Config::LoadBinary(const std::string& name) const
{
    return readIfThere(GetResourceURL(name), DataType::binary).as<rt::ByteBuffer>();
}

rt::Ref<rt::Sound> Config::LoadSound(const std::string& name) const
{
    const auto bytes = LoadBinary(name);
    return bytes ? rt::Sound::fromBytes(bytes->view()) : nullptr;
}

void Config::LoadPhoto(const std::string& name, const PhotoHandler& callback)
{
    if (!waitingForPhoto_.contains(name)) {
        const auto bytes = LoadBinary(name);
        if (!bytes) return callback({}, "File Not Found: " + name);
        rt::decode(bytes->view(),
                   rt::handler(this, [this, name](const rt::Ref<rt::Bitmap>& picture) { onPhoto(name, picture); }));
    }
    waitingForPhoto_[name].push_back(callback);
}

void Config::onPhoto(const std::string& name, const rt::Ref<rt::Bitmap>& picture)
{
    const auto waiting = waitingForPhoto_.extract(name);
    if (!waiting) return;
    for (const auto& callback : waiting.mapped())
        rt::guarded(NAME, [&] { callback(picture, picture ? "" : "no picture: " + name); });
}

} // namespace game::world
