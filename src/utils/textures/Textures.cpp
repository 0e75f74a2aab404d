#include "utils/textures/Textures.h"

#include "basic/ApplicationConfigure.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "runtime/value/Text.h"
#include "utils/Log.h"
#include "utils/Missing.h"
#include "utils/Notice.h"
#include "utils/Statistician.h"
#include "utils/configure/Configures.h"
#include "utils/resource/Resources.h"
#include "utils/textures/ColorTexture.h"
#include "utils/textures/TextTexture.h"
#include "utils/textures/TextureAtlas.h"
#include "utils/textures/UrlTexture.h"

#include <set>

namespace game {

namespace {

constexpr auto PATHCFGNAME = "textureSetInfo";

// On review servers these pictures have another version: "replace_" and the name.
constexpr std::string_view replaced[]{
    "red_point",
    "genback_red",
    "genback_purper",
    "genback_green",
    "genback_gold",
    "genback_blue",
    "genback",
    "iconbk1",
    "iconbk1_border",
    "prop_back",
    "titlebk_light0",
    "line_fenge5",
    "icon_gou",
    "fk_card13_grid",
    "titlebk0_grid",
    "fk_line0_up",
    "fk_line0_left",
    "headback",
    "nothing",
    "fk_jiao0",
    "fk_card10_grid",
    "fk_card4_grid",
    "skill_unselected",
    "btn_set",
    "fk_card4_grid_touying",
    "btn_search",
    "slt_cut",
    "fk_card1",
    "fk_card3",
    "slt_back0",
    "slt_back",
    "btn_red3",
    "btn_red2",
    "btn_red1",
    "slt_card",
    "btn_red0",
    "chatroom_entry",
    "line_fenge0",
    "back2",
    "line_lightyellow",
    "back1",
    "back0",
    "qm_prop_bk_blue",
    "qm_prop_bk_golden",
    "qm_prop_bk_purple",
    "fk_card17_city",
    "iconbk_chosen",
};

std::string replacementOf(std::string_view name)
{
    if (name == "sign_plus") return "replace_btn_add";
    if (name == "qm_prop_bk_red") return "replace_iconbk_chosen";
    return std::ranges::find(replaced, name) == std::end(replaced) ? "" : rt::textOf("replace_", name);
}

struct Name
{
    rt::Ref<TextureAtlas> atlas;                // that serves it now
    std::vector<rt::Ref<TextureAtlas>> holders; // that list it
};

std::optional<rt::Rect> gridOf(const rt::Value& numbers)
{
    if (numbers.size() < 4) return {};
    const auto at = [&](int i) { return rt::finiteOr(numbers[i], 0); };
    return rt::Rect{at(0), at(1), at(2), at(3)};
}

class Catalogue : public rt::Counted
{
public:
    static Catalogue& instance() { return rt::singleton<Catalogue>(); }

    void start()
    {
        if (looks_.isRecord()) return;
        looks_ = Resources::readData(Textures::NAME, ApplicationConfigure::TEXTURE_ATLAS_CFG, DataType::object);
        if (!looks_.isRecord()) looks_ = rt::record();
        addAll();
        Notice::addEventListener(Textures::NAME, Configures::CONFIG_REFRESH, rt::handler(this, &Catalogue::onRefresh));
    }

    Name* find(const rt::Key& name)
    {
        const auto found = names_.find(name);
        return found == names_.end() ? nullptr : &found->second;
    }

    rt::Value look(const char* table, const rt::Key& name) const { return looks_[table][name]; }

    // --- Atlases

    void addAll()
    {
        const auto list = Configures::getConfigure(PATHCFGNAME, Textures::NAME);
        for (const auto& [key, atlas] : list.entries()) {
            if (key.text() == "ver" || (key.text().starts_with("gh") && !BanHaoVerifying::isHeadAni())) continue;
            add(rt::toText(atlas["url"].orElse("")));
        }
    }

    bool add(const std::string& path)
    {
        if (path.empty() || !paths_.insert(path).second) return false;
        const auto listPath = rt::replaceFirst(path, "textureAtlas", "textureAtlasObj") + ".obj";
        if (!Resources::hasData(listPath)) return false;
        auto& atlas = atlases_[path];
        if (!atlas) atlas = rt::make<TextureAtlas>(path + ".atf");
        const auto regions = Resources::readData(Textures::NAME, listPath, DataType::object);
        for (const auto& [name, numbers] : regions.entries()) {
            if (!atlas->addTexture(name, numbers, look("cuts", name))) continue;
            auto& entry = names_[name];
            if (!entry.atlas) entry.atlas = atlas;
            entry.holders.push_back(atlas);
        }
        return true;
    }

    // Reads all lists again. Names and atlases stay; a name that its atlas has lost moves to the first that has it.
    void renew()
    {
        for (auto& [name, entry] : names_)
            entry.holders.clear();
        const auto paths = std::exchange(paths_, {});
        addAll();
        for (const auto& path : paths)
            add(path);
        for (auto& [name, entry] : names_)
            if (!entry.holders.empty() && std::ranges::find(entry.holders, entry.atlas) == entry.holders.end())
                entry.atlas = entry.holders[0];
    }

    void onRefresh(const rt::Key&, const rt::Value& changed)
    {
        if (changed[PATHCFGNAME].truthy()) renew();
    }

    std::map<std::string, rt::Ref<TextureAtlas>> atlases_; // by path
    std::unordered_map<std::string, rt::Ref<UrlTexture>> urls_;
    std::unordered_map<std::uint32_t, rt::Ref<ColorTexture>> colors_;

private:
    rt::Value looks_; // scaleGrids, reversals and cuts, each by name
    std::unordered_map<rt::Key, Name> names_;
    std::set<std::string> paths_; // read since the last reset
};

Catalogue& catalogue() { return Catalogue::instance(); }

} // namespace

void Textures::initDefaultTexture(const rt::Handler<void()>& handler, std::uint32_t color)
{
    catalogue().start();
    if (ColorTexture::defaultTexture()) return handler();
    const auto texture = rt::make<ColorTexture>(color, handler);
    catalogue().colors_.insert_or_assign(color, texture);
    texture->initBasicTexture();
}

// --- Handles

Textures::Handle Textures::getTexture(const rt::Key& requester, const rt::Key& name)
{
    Name* found = name ? catalogue().find(name) : nullptr;
    if (!found) {
        Missing::note("picture", name ? name.text() : "");
        Log::save(NAME, rt::textOf(requester.text(), " 获取纹理失败: ", name ? name.text() : ""));
        return getTextureByColor(requester, DEFAULT_MISS_COLOR);
    }
    Statistician::addStatistic(requester.text(), Statistician::TEXTURE, name.text());
    rt::Key shown = name;
    if (Verifying::isVerChangeTexture()) {
        const auto other = rt::Key::find(replacementOf(name.text()));
        if (Name* replacement = other ? catalogue().find(other) : nullptr) found = replacement, shown = other;
    }
    // Rather than load a second picture it is taken from one that is there.
    if (!found->atlas->isCreateTexture()) {
        const auto loaded = std::ranges::find_if(found->holders, &TextureAtlas::isCreateTexture);
        if (loaded != found->holders.end()) found->atlas = *loaded;
    }
    return found->atlas->getTexture(requester, shown);
}

Textures::Handle Textures::getTextureByColor(const rt::Key& requester, std::uint32_t color)
{
    auto& texture = catalogue().colors_[color];
    if (!texture) texture = rt::make<ColorTexture>(color);
    return texture->getTexture(requester);
}

Textures::Handle Textures::getTextureByUrl(const rt::Key& requester, const std::string& url, bool autoFree, bool async)
{
    if (url.empty()) return {};
    auto& texture = catalogue().urls_[url.starts_with("res/") ? url.substr(4) : url]; // both name the same file
    if (!texture) texture = rt::make<UrlTexture>(url, autoFree, async);
    return texture->getTexture(requester);
}

Textures::Handle Textures::getTextureByText(const rt::Key& requester, const std::string& text,
                                            const rt::Value& textFieldArgus)
{
    if (text.empty() || !textFieldArgus.isRecord()) return {};
    return rt::make<TextTexture>(text, textFieldArgus)->getTexture(requester);
}

// --- What is known of a name

bool Textures::hasTexture(const rt::Key& name) { return catalogue().find(name); }

std::optional<rt::Rect> Textures::getTextureCfg(const rt::Key& name)
{
    const Name* found = catalogue().find(name);
    return found ? found->atlas->regionOf(name) : std::nullopt;
}

std::optional<rt::Rect> Textures::getScaleGrid(const rt::Key& name)
{
    return gridOf(catalogue().look("scaleGrids", name));
}

int Textures::getReversal(const rt::Key& name) { return rt::toInt(catalogue().look("reversals", name).orElse(0)); }

// --- Atlases

bool Textures::addOneTextureAtlas(const std::string& cfgPath) { return catalogue().add(cfgPath); }

void Textures::ResetTextureAtlas()
{
    catalogue().renew();
    for (const auto& [path, atlas] : catalogue().atlases_)
        if (atlas->freeBasicTexture(true)) atlas->initBasicTexture(true);
}

void Textures::freeMemary()
{
    for (const auto& [path, atlas] : catalogue().atlases_)
        atlas->freeBasicTexture();
    for (const auto& [url, texture] : catalogue().urls_)
        texture->freeBasicTexture();
}

} // namespace game
