/*
 * Walks the display tree and the touch areas to tell what is drawn and where a tap lands. look,
 * lookClosely and rest each build an Eye, whose constructor goes through the layers from back to
 * front and collects texts and buttons in stage coordinates, so that what comes later can cover
 * what came before. targets joins the touch areas with these texts and gives each one a script
 * line; whereIs goes the opposite way, from a name or text to a place. No state is kept between
 * calls, so a result holds only for the frame in which it was taken.
 */
#include "basic/play/Sight.h"

#include "basic/component/button/ButtonBase.h"
#include "component/sections/SecMainSprite.h"
#include "component/text/Letters.h"
#include "core/Sections.h"
#include "runtime/display/Spelling.h"
#include "runtime/value/Text.h"
#include "utils/events/TouchObjects.h"
#include "utils/view/View.h"

namespace game::play {

namespace {

constexpr double faintest = 0.02;   // alpha
constexpr double veiling = 0.3;     // and that of a shade, under which nobody reads
constexpr double windowShare = 0.3; // of the stage: an area so large is no button
constexpr int stillFrames = 5, restSeconds = 3;
constexpr std::string_view buttonBk = "_buttonBk";

rt::Point middleOf(const rt::Rect& box) { return {box.x + box.width / 2, box.y + box.height / 2}; }

// Only the middle of the other box counts, so a text that juts out over the edge of its button
// still belongs to it.
bool holds(const rt::Rect& box, const rt::Rect& other) { return box.contains(middleOf(other).x, middleOf(other).y); }

// On a stage of 1000 by 600 the limit is 180000: a box of 500 by 400 is large, one of 400 by 300
// is not.
bool isLarge(const rt::Rect& box)
{
    return box.width * box.height > windowShare * UiBaseConfig::stageW() * UiBaseConfig::stageH();
}

// Without an overlap the width or height comes out as zero or less, and callers must test for
// that. Spans 0 to 10 and 15 to 20 give x 15 and width -5; cutting such a result again leaves it
// empty.
rt::Rect cut(const rt::Rect& a, const rt::Rect& b)
{
    const double x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.right(), b.right()) - x, std::min(a.bottom(), b.bottom()) - y};
}

std::string wordsOf(const rt::TextField& field)
{
    std::string words;
    for (const auto& run : rt::readColors(field.text(), {}))
        words += run.text;
    return words;
}

struct Eye
{
    // Handed down by value, so what a node changes reaches its own children but not its siblings.
    struct Way // from the layer down to a node
    {
        double alpha = 1;
        std::optional<rt::Rect> clip;
        bool isScrolled = false;
    };

    // What its lists clip away entirely is dropped, and its alpha is not summed either. The box
    // stays whole; only shown is cut.
    void add(Seen one, const Way& way)
    {
        one.shown = way.clip ? cut(one.box, *way.clip) : one.box;
        one.isScrolled = way.isScrolled;
        if (one.shown.width <= 0 || one.shown.height <= 0) return;
        seen.push_back(std::move(one));
        alphas += way.alpha;
    }

    // Marks only what was collected so far, which is what lies behind the area. The texts of the
    // window itself come later in the walk and stay readable, so this depends on the order from
    // back to front.
    void cover(const TouchObject& area)
    {
        const rt::Rect box = TouchObjects::boxOf(area);
        if (!area.options.stopEvt || area.options.negation || !isLarge(box)) return;
        for (Seen& one : seen)
            one.isCovered |= holds(box, one.box);
    }

    void hide(const rt::Node2D& picture, const Way& way)
    {
        const rt::Rect whole = onStage(picture, picture.contentBounds());
        const rt::Rect box = way.clip ? cut(whole, *way.clip) : whole;
        for (Seen& one : seen)
            if (const rt::Rect part = cut(box, one.shown); part.width > 0 && part.height > 0)
                one.hidden.push_back(part);
    }

    // A node's touch area is looked at before its alpha, so a shade too faint to be drawn still
    // covers what is behind it. The node itself is added before its children, which keeps the list
    // from back to front.
    void walk(const rt::Node2D& node, Way way)
    {
        if (!node.isShown()) return;
        if (const auto area = TouchObjects::areaOf(&node)) cover(*area);
        way.alpha *= node.alpha();
        const auto* sprite = dynamic_cast<const rt::Sprite*>(&node);
        // Whatever is no Sprite counts as a picture: it has no children to visit here, and matters
        // only to a close look.
        if (!sprite && isClose && way.alpha >= veiling) hide(node, way);
        if (!sprite || way.alpha < faintest) return;

        way.isScrolled |= isMap(*sprite);
        // A clip inside another leaves only what both let through. The clip of a SecMainSprite is
        // passed over, so its contents do not count as scrolled on that account.
        if (sprite->clipRect() && !dynamic_cast<const SecMainSprite*>(sprite)) {
            const rt::Rect clip = onStage(node, *sprite->clipRect());
            way = {way.alpha, way.clip ? cut(clip, *way.clip) : clip, true};
        }
        if (const auto* field = dynamic_cast<const rt::TextField*>(sprite); field && !field->text().empty())
            add({wordsOf(*field), lettersOf(*field)}, way);
        if (const auto* button = dynamic_cast<const ButtonBase*>(sprite))
            add({button->extKey() + " " + button->text(), onStage(node, {0, 0, button->bkWidth(), button->bkHeight()}),
                 true},
                way);
        for (const auto& child : sprite->children())
            walk(*child, way);
    }

    static bool isMap(const rt::Sprite& sprite)
    {
        const SecContain& map = Sections::getSecContian(SectionType::MAP);
        return map.bottomSprite == &sprite || map.topSprite == &sprite;
    }

    // The whole walk happens here, so an Eye is complete once it is built. Layers without a
    // container are skipped.
    explicit Eye(bool isClose = false) : isClose(isClose)
    {
        for (const LayerRow& layer : ApplicationConfigure::VIEWS)
            if (const auto root = View::getContainByKey(layer.key))
                walk(*root, {.clip = {}, .isScrolled = layer.key == "mapSprite"});
    }

    bool isClose;
    std::vector<Seen> seen;
    double alphas = 0; // their sum changes while anything fades
};

// A button that is switched off keeps its handler, so it has to be asked itself. The area sits on
// a child of the button, hence the look at the parent.
bool doesSomething(const TouchObject& area)
{
    const auto* button = dynamic_cast<const ButtonBase*>(area.instance->parent());
    const bool isOff = button && area.module == ButtonBase::NAME && !button->clickEnabled();
    return area.handler && !area.isRoot && !isOff;
}

// An area of ButtonBase with the key Shop_buy_buttonBk becomes Shop_buy, and whereIs puts the
// ending back on. A key that is nothing but the ending would leave an empty name, so it keeps the
// long form.
std::string nameOf(const TouchObject& area)
{
    const std::string& key = area.key.text();
    const bool isButton = area.module == ButtonBase::NAME && key.ends_with(buttonBk) && key != buttonBk;
    return isButton ? key.substr(0, key.size() - buttonBk.size()) : area.module.text() + "::" + key;
}

std::string labelOf(const rt::Rect& box, const std::vector<Seen>& seen)
{
    std::string label;
    for (const Seen& one : seen)
        if (!isLarge(box) && one.isReadable() && holds(box, one.box)) label += (label.empty() ? "" : " ") + one.text;
    return rt::replaceAll(label, "\n", " ");
}

std::string withoutBlanks(std::string_view text) { return rt::replaceAll(text, " ", ""); }

} // namespace

std::vector<Seen> look() { return Eye().seen; }

std::vector<Seen> lookClosely() { return Eye(true).seen; }

std::vector<Target> targets()
{
    std::vector<Target> all;
    if (!TouchPoints::isTouchable()) return all;
    const auto seen = look();
    for (const auto& area : TouchObjects::areas()) {
        const auto place = doesSomething(*area) ? TouchObjects::whereToTap(area) : std::nullopt;
        if (!place) continue;
        const rt::Rect box = TouchObjects::boxOf(*area);
        all.push_back({nameOf(*area), *place, labelOf(box, seen), box, ""});
    }
    // A second pass, because only the full list shows whether a name is unique. If two areas share
    // one, or it contains a blank, the line falls back on coordinates, such as "tap 100 200".
    for (Target& one : all) {
        const bool isPlain =
            std::ranges::count(all, one.name, &Target::name) == 1 && one.name.find(' ') == one.name.npos;
        one.line = isPlain ? "tap " + one.name : rt::textOf("tap ", one.place.x, " ", one.place.y);
    }
    return all;
}

// The forms are tried in a fixed order: star, MODULE::KEY, button name, then text. The first two
// give their answer at once, even if it is none; only a name that fits no button is searched for
// among the texts.
std::optional<rt::Point> whereIs(const std::string& name)
{
    if (!TouchPoints::isTouchable()) return {};
    if (name.ends_with('*')) {
        for (const Target& one : targets())
            if (one.name.starts_with(name.substr(0, name.size() - 1))) return one.place;
        return {};
    }
    if (const auto between = name.find("::"); between != name.npos)
        return TouchObjects::whereToTap(name.substr(0, between), name.substr(between + 2));
    if (const auto place = TouchObjects::whereToTap(ButtonBase::NAME, name + std::string(buttonBk))) return place;
    // From the back of the list, so that of two equal texts the one in front wins. Both sides are
    // respelled before they are compared.
    const auto seen = look();
    for (auto one = seen.rbegin(); one != seen.rend(); ++one)
        if (one->isReadable() && rt::respelled(withoutBlanks(one->text)) == rt::respelled(name))
            return middleOf(one->box);
    return {};
}

std::string currentScreen()
{
    const auto section = Sections::nearActSection();
    return section ? section->name().text() : "none";
}

std::string openScreens()
{
    std::string names;
    for (const auto& section : Sections::curSecVec())
        names += (names.empty() ? "" : " ") + section->name().text();
    return names;
}

std::string scene()
{
    constexpr std::size_t most = 1500; // bytes of texts
    std::string texts;
    auto seen = look();
    std::erase_if(seen, std::not_fn(&Seen::isReadable));
    // The limit is tested before a text is added, so the last one may go beyond it but is never
    // cut in the middle of a character.
    for (auto one = seen.rbegin(); one != seen.rend() && texts.size() < most; ++one)
        texts += (texts.empty() ? "" : " | ") + rt::replaceAll(one->text, "\n", " ");
    return rt::textOf("\n    screens: ", openScreens(), "\n    texts: ", texts);
}

// Compares a fresh Eye with the previous one after each step. Five equal frames in a row are
// needed: a change after four sets the count back to zero. It also ends when the driver takes no
// further step.
void rest(rt::Driver& driver)
{
    const auto end = rt::App::instance().now() + restSeconds * 1000;
    Eye before;
    for (int still = 0; still < stillFrames && rt::App::instance().now() < end && driver.step();) {
        Eye now;
        // Seen holds no alpha, so a fade shows only in the sum: texts at 1 and 0.5 give 1.5, and
        // 1.4 once the second has faded to 0.4.
        const bool isStill = now.seen == before.seen && now.alphas == before.alphas && TouchPoints::isTouchable();
        still = isStill ? still + 1 : 0;
        before = std::move(now);
    }
}

} // namespace game::play
