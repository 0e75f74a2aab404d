#include "utils/font/Fonts.h"

#include "basic/ApplicationConfigure.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/FontBook.h"
#include "runtime/value/Text.h"
#include "utils/Log.h"
#include "utils/resource/LocalBitmapLoader.h"
#include "utils/resource/Resources.h"

namespace game {

namespace {

struct Font
{
    explicit Font(const FontRow& row) : row(row) {}

    const FontRow& row;
    enum
    {
        unasked,
        loading,
        ready,
        failed
    } state = unasked;
    rt::Value description; // while it is loading
    std::string name;
    rt::Subscribers<const rt::Key&> waiting{Fonts::NAME};
};

// Fonts may share a picture; it lives as long as one of them.
struct Picture
{
    rt::Weak<rt::GpuTexture> texture;
    rt::Weak<rt::Bitmap> bitmap;
};

class Registry : public rt::Counted
{
public:
    static Registry& instance() { return rt::singleton<Registry>(); }

    void prepareAll(const rt::Handler<void()>& complete)
    {
        complete_ = complete;
        for (Font& font : fonts_)
            if (!font.row.isCustom) load(font);
        checkComplete();
    }

    void prepare(const rt::Key& slot, const Fonts::Ready& ready)
    {
        const auto font = std::ranges::find(fonts_, slot.text(), [](const Font& font) { return font.row.key; });
        if (font == fonts_.end()) return;
        if (font->state == Font::ready) return ready(slot);
        font->waiting.add(ready);
        load(*font);
    }

    void remove(std::string_view name)
    {
        book().remove(name);
        for (Font& font : fonts_)
            if (font.state == Font::ready && font.name == name) font.state = Font::unasked;
    }

private:
    static rt::FontBook& book() { return rt::FontBook::instance(); }

    void load(Font& font)
    {
        if (font.state == Font::loading || font.state == Font::ready) return;
        font.description = Resources::readData(Fonts::NAME, font.row.description, DataType::object);
        font.name = font.description["name"].text();
        if (font.name.empty()) return fail(font, "注册位图字体时无法读取字体配置数据");
        const std::string path(font.row.picture);
        const auto texture = pictures_[path].texture.lock();
        if (texture) return enter(font, texture, pictures_[path].bitmap.lock());

        const bool isUnderWay = std::ranges::any_of(
            fonts_, [&](const Font& other) { return other.state == Font::loading && other.row.picture == path; });
        font.state = Font::loading;
        if (!isUnderWay) LocalBitmapLoader::loadByPath(path, rt::handler(this, &Registry::onPicture));
    }

    void onPicture(const std::string& path, const rt::Ref<rt::Bitmap>& bitmap)
    {
        const auto texture = rt::GpuTexture::fromBitmap(bitmap, path, "bgraPacked4444", true);
        pictures_[path] = {texture, bitmap};
        for (Font& font : fonts_) {
            if (font.state != Font::loading || font.row.picture != path) continue;
            if (texture)
                enter(font, texture, bitmap);
            else
                fail(font, "the picture cannot be read");
        }
    }

    void enter(Font& font, const rt::Ref<rt::GpuTexture>& texture, const rt::Ref<rt::Bitmap>& bitmap)
    {
        try {
            if (!book().find(font.name)) book().add(rt::make<rt::BitmapFont>(texture, font.description, bitmap));
        } catch (const rt::Error& error) {
            return fail(font, error.text());
        }
        font.state = Font::ready;
        font.description = {};
        const rt::Key slot(font.row.key);
        UiBaseConfig::setFont(slot, font.name);
        std::exchange(font.waiting, rt::Subscribers<const rt::Key&>(Fonts::NAME)).call(slot);
        checkComplete();
    }

    void fail(Font& font, std::string_view reason)
    {
        font.state = Font::failed;
        Log::save(Fonts::NAME, rt::textOf(Fonts::NAME, " ", reason, ": ", font.row.description));
        checkComplete();
    }

    void checkComplete()
    {
        const bool isComplete = std::ranges::all_of(fonts_, [](const Font& font) {
            return font.row.isCustom || font.state == Font::ready || font.state == Font::failed;
        });
        if (complete_ && isComplete) std::exchange(complete_, {})();
    }

    std::vector<Font> fonts_{ApplicationConfigure::FONTS.begin(), ApplicationConfigure::FONTS.end()};
    std::map<std::string, Picture> pictures_;
    rt::Handler<void()> complete_;
};

} // namespace

void Fonts::prepareInitBitmapFonts(const rt::Handler<void()>& complete) { Registry::instance().prepareAll(complete); }

void Fonts::prepareBitmapFont(const rt::Key& slot, const Ready& ready) { Registry::instance().prepare(slot, ready); }

void Fonts::unregisterBitmapFont(std::string_view name) { Registry::instance().remove(name); }

} // namespace game
