#include "utils/textures/TextureRestore.h"

#include "utils/ApplicationState.h"
#include "utils/Log.h"
#include "utils/resource/LocalBitmapLoader.h"
#include "utils/view/View.h"

#include <variant>

namespace game {

namespace {

constexpr auto NAME = "TextureRestoreItem";

struct Item
{
    rt::Key module;
    rt::Weak<rt::GpuTexture> texture; // none: a free place
    std::variant<std::string, TextureRestore::BmdFun, TextureRestore::AtfFun> source;
    bool isLost = false;
    std::uint32_t loading = 0; // the number of the load whose picture it waits for
};

class Registry : public rt::Counted
{
public:
    static Registry& instance() { return rt::singleton<Registry>(); }

    template <class Source>
    void add(const rt::Key& module, const rt::Ref<rt::GpuTexture>& texture, const Source& source)
    {
        if (module.text().empty() || !texture || texture->isDisposed()) return;
        Item* place = find(texture);
        if (!place) place = find({});
        if (!place) place = &items_.emplace_back();
        *place = {module, texture, source};
    }

    void drop(const rt::Ref<rt::GpuTexture>& texture)
    {
        Item* item = texture ? find(texture) : nullptr;
        if (item) *item = {};
    }

    bool isBusy() const
    {
        return loading_ || std::ranges::any_of(items_, [](const Item& one) { return waits(one); });
    }

private:
    friend Registry& rt::singleton<Registry>();
    Registry()
    {
        View::addContext3DStateChangeHandler(rt::handler(this, &Registry::onContext));
        ApplicationState::addHandler(rt::handler(this, &Registry::onState));
    }

    Item* find(const rt::Ref<rt::GpuTexture>& texture)
    {
        const auto item = std::ranges::find_if(items_, [&](const Item& one) { return one.texture.lock() == texture; });
        return item == items_.end() ? nullptr : &*item;
    }

    static bool waits(const Item& item) { return item.isLost && item.texture.lock(); }

    // A second loss may come in the middle: then everything begins again.
    void onContext(bool isReady)
    {
        if (isReady) return restore();
        loading_ = 0;
        for (Item& item : items_)
            item.isLost = true;
    }

    void onState(const rt::Key& state)
    {
        if (state == ApplicationState::ACTIVATE) restore();
    }

    void restore()
    {
        if (std::exchange(isRestoring_, true)) return;
        while (!loading_ && View::context3DReady() && ApplicationState::activate()) {
            const auto item = std::ranges::find_if(items_, &waits);
            if (item == items_.end()) break;
            item->isLost = false;
            refill(*item);
        }
        isRestoring_ = false;
    }

    void refill(Item& item)
    {
        const auto texture = item.texture.lock();
        const auto module = item.module; // a function may register textures, which moves the items
        if (const auto* path = std::get_if<std::string>(&item.source)) {
            loading_ = item.loading = ++lastLoad_;
            const auto done = [this, load = loading_](const std::string&, const rt::Ref<rt::Bitmap>& bitmap) {
                onLoaded(load, bitmap);
            };
            LocalBitmapLoader::loadByPath(std::string(*path), rt::handler(this, done));
        } else if (const auto* draw = std::get_if<TextureRestore::BmdFun>(&item.source)) {
            const auto bitmap = rt::guarded(module.text(), TextureRestore::BmdFun(*draw));
            if (!bitmap) return fail(module, "推入的根据函数返回BMD恢复纹理对象无法通过函数获取BMD数据。");
            texture->upload(*bitmap);
        } else {
            const auto bytes = rt::guarded(module.text(), TextureRestore::AtfFun(std::get<2>(item.source)));
            if (!bytes) return fail(module, "推入的根据函数返回ATF恢复纹理对象无法通过函数获取ATF数据。");
            if (!texture->upload(bytes->view())) fail(module, "推入的根据函数ATF恢复纹理对象在恢复纹理时出错。");
        }
    }

    // The texture may be gone by now, and another one stand in its place.
    void onLoaded(std::uint32_t load, const rt::Ref<rt::Bitmap>& bitmap)
    {
        if (load != loading_) return;
        loading_ = 0;
        const auto item = std::ranges::find(items_, load, &Item::loading);
        const auto texture = item == items_.end() ? nullptr : item->texture.lock();
        if (texture && bitmap)
            texture->upload(*bitmap);
        else if (texture)
            fail(item->module, "推入的根据PNG恢复纹理对象读取PNG数据时出错。");
        restore();
    }

    static void fail(const rt::Key& module, std::string_view words)
    {
        Log::save(NAME, rt::textOf(module.text(), " ", words));
    }

    std::vector<Item> items_;
    std::uint32_t loading_ = 0, lastLoad_ = 0;
    bool isRestoring_ = false;
};

} // namespace

void TextureRestore::addTextureByBmdUlr(const rt::Key& module, const rt::Ref<rt::GpuTexture>& texture,
                                        const std::string& path)
{
    if (!path.empty()) Registry::instance().add(module, texture, path);
}

void TextureRestore::addTextureByBmdFun(const rt::Key& module, const rt::Ref<rt::GpuTexture>& texture,
                                        const BmdFun& draw)
{
    if (draw) Registry::instance().add(module, texture, draw);
}

void TextureRestore::addTextureByAtfFun(const rt::Key& module, const rt::Ref<rt::GpuTexture>& texture,
                                        const AtfFun& read)
{
    if (read) Registry::instance().add(module, texture, read);
}

bool TextureRestore::isBusy() { return Registry::instance().isBusy(); }

void TextureRestore::dltTexture(const rt::Ref<rt::GpuTexture>& texture) { Registry::instance().drop(texture); }

} // namespace game
