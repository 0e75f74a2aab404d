#include "runtime/media/PageLayout.h"

#include "runtime/display/FontBook.h"
#include "runtime/display/LineBreaks.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

#include <deque>
#include <litehtml/litehtml.h>
#include <set>

namespace rt {

namespace {

namespace lh = litehtml;
using Element = lh::element::ptr;
#if __has_include(<litehtml/context.h>)
#define LITEHTML_BEFORE_0_9
#endif

constexpr int usualSize = 16, largestSize = 200, deepest = 100;
constexpr std::size_t mostFields = 16;

// What a page looks like unless it says otherwise.
constexpr auto usualLooks = R"(
html, body, div, p, h1, h2, h3, h4, h5, h6, ul, ol, dl, dt, dd, form, hr, pre, blockquote, center, section, article,
header, footer, main, nav, figure { display: block }
head, script, style, title, meta, link, template, iframe, object, input[type=hidden] { display: none }
body { margin: 0.5em }
p, ul, ol, dl, pre, blockquote, h1, h2, h3, h4, h5, h6 { margin: 0.7em 0 }
h1, h2, h3, h4, h5, h6, b, strong, th { font-weight: bold }
h1 { font-size: 2em } h2 { font-size: 1.5em } h3 { font-size: 1.17em } small { font-size: 0.83em }
center, th, caption { text-align: center }
pre { white-space: pre }
a[href] { color: #2E6A9E; text-decoration: underline } u { text-decoration: underline }
mark { background-color: #F0D896 }
br { display: inline-block }
hr { margin: 0.5em 0; border-top: 1pt solid #999 }
img { display: inline-block }
ul, ol { padding-left: 2em } dd, blockquote { margin-left: 2em }
li { display: list-item } ul { list-style-type: disc } ol { list-style-type: decimal }
table { display: table; border-collapse: separate; border-spacing: 2pt }
caption { display: table-caption } tr { display: table-row }
thead { display: table-header-group } tbody { display: table-row-group } tfoot { display: table-footer-group }
td, th { display: table-cell; padding: 1pt; vertical-align: middle }
input, button { display: inline-block; padding: 0.3em; border: 1pt solid #777; vertical-align: middle }
input { width: 12em; height: 1.4em; background-color: #FFF }
button, input[type=submit] { background-color: #DDD; text-align: center } input[type=submit] { width: 5em }
input[type=hidden] { display: none }
)";

// litehtml takes a px for a pixel of the screen, but asks how large a pt is. So in styles px become pt.
std::string inPoints(std::string_view html)
{
    std::string page(html);
    const auto convert = [&](std::string_view opening, std::string_view closing) {
        for (auto begin = page.find(opening); begin != page.npos;) {
            const auto end = std::min(page.find(closing, begin + opening.size()), page.size());
            const auto tag = page.find_last_of("<>", begin);
            for (auto at = begin + 1; tag != page.npos && page[tag] == '<' && at + 1 < end; ++at)
                if (page[at] == 'p' && page[at + 1] == 'x' && std::isdigit(std::uint8_t(page[at - 1])))
                    page[at + 1] = 't';
            begin = page.find(opening, end);
        }
    };
    convert("<style", "</style");
    convert(" style=\"", "\"");
    convert(" style='", "'");
    return page;
}

// litehtml may begin a line after every element. A mark that no line begins with moves into the one before it, unless
// that would be underlined or has a ground of its own.
std::string withMarksInside(std::string page)
{
    static const std::set<std::string, std::less<>> plain{"span", "b", "strong", "i", "em", "font", "small"};
    constexpr std::size_t longestCharacter = 4;
    for (auto tag = page.rfind("</"); tag != page.npos; tag = tag ? page.rfind("</", tag - 1) : page.npos) {
        const auto end = page.find('>', tag);
        if (end == page.npos || !plain.contains(page.substr(tag + 2, end - tag - 2))) continue;
        for (auto closing = tag, after = end + 1; after < page.size();) {
            const char32_t next = toCodePoints(page.substr(after, longestCharacter)).front();
            if (next <= ' ' || next == '<' || mayPart(U'\u5b57', next)) break;
            std::string character;
            appendCodePoint(character, next);
            const auto begin = page.begin();
            std::rotate(begin + std::ptrdiff_t(closing), begin + std::ptrdiff_t(after),
                        begin + std::ptrdiff_t(after + character.size()));
            closing += character.size();
            after += character.size();
        }
    }
    return page;
}

// Laying out recurses, and a stranger's page must not use the stack up. Tags that end by themselves do not count.
void requireShallow(std::string_view html)
{
    static const std::set<std::string, std::less<>> flat{"br", "hr", "img", "input", "meta", "link", "p",
                                                         "li", "tr", "td",  "th",    "dt",   "dd",   "option"};
    std::vector<std::string> open;
    for (auto at = html.find('<'); at != html.npos; at = html.find('<', at + 1)) {
        const bool closes = html.substr(at + 1).starts_with('/');
        const auto rest = html.substr(at + 1 + closes, 32);
        const auto name = lowerCase(toUtf8(rest.substr(0, rest.find_first_of(" \t\r\n/>"))));
        if (name.empty() || !std::isalpha(std::uint8_t(name[0])) || flat.contains(name)) continue;
        if (!closes) open.push_back(name);
        if (const auto last = std::find(open.rbegin(), open.rend(), name); closes && last != open.rend())
            open.erase(std::next(last).base());
        if (open.size() > deepest) throw Error("the page is nested too deeply");
    }
}

Rect rectOf(const lh::position& place)
{
    return {double(place.x), double(place.y), double(place.width), double(place.height)};
}
std::uint32_t rgbOf(const lh::web_color& color)
{
    return std::uint32_t(color.red << 16 | color.green << 8 | color.blue);
}

Rect overlapOf(const Rect& one, const Rect& other)
{
    const double x = std::max(one.x, other.x), y = std::max(one.y, other.y);
    return {x, y, std::max(std::min(one.right(), other.right()) - x, 0.0),
            std::max(std::min(one.bottom(), other.bottom()) - y, 0.0)};
}

bool is(const Element& element, std::string_view tag) { return element->get_tagName() == tag; }
std::string attribute(const Element& element, const char* name) { return element->get_attr(name, ""); }

// What an element looks like, as the versions of litehtml tell it.
#ifdef LITEHTML_BEFORE_0_9
lh::document::ptr documentOf(const std::string& html, lh::document_container* host)
{
    static lh::context& context = *[] {
        static lh::context one;
        one.load_master_stylesheet(usualLooks);
        return &one;
    }();
    return lh::document::createFromUTF8(html.c_str(), host, &context);
}
lh::web_color colorOf(const Element& element) { return element->get_color("color", true); }
lh::uint_ptr fontOf(const Element& element, lh::font_metrics& metrics) { return element->get_font(&metrics); }
bool isVisible(const Element& element) { return element->is_visible(); }
bool isInLine(const Element& element) { return element->get_display() == lh::display_inline; }
Element firstIn(const Element& element) { return element->get_children_count() ? element->get_child(0) : Element(); }
int spaceAbove(const Element& element) { return element->content_margins_top(); }
Element elementAt(lh::document& document, int x, int y) { return document.root()->get_element_by_point(x, y, x, y); }
#else
lh::document::ptr documentOf(const std::string& html, lh::document_container* host)
{
    return lh::document::createFromString(html.c_str(), host, usualLooks);
}
lh::web_color colorOf(const Element& element) { return element->css().get_color(); }
lh::uint_ptr fontOf(const Element& element, lh::font_metrics& metrics)
{
    metrics = element->css().get_font_metrics();
    return element->css().get_font();
}
bool isVisible(const Element& element)
{
    return element->css().get_display() != lh::display_none &&
           element->css().get_visibility() == lh::visibility_visible;
}
bool isInLine(const Element& element) { return element->css().get_display() == lh::display_inline; }
Element firstIn(const Element& element)
{
    return element->children().empty() ? Element() : element->children().front();
}
int spaceAbove(const Element& element)
{
    const auto& looks = element->css();
    int space = 0;
    for (const auto& side : {looks.get_margins().top, looks.get_padding().top, looks.get_borders().top.width})
        space += element->get_document()->to_pixels(side, int(looks.get_font_size()));
    return space;
}
Element elementAt(lh::document& document, int x, int y)
{
    lh::position::vector redrawn;
    document.on_mouse_over(x, y, x, y, redrawn);
    const auto element = std::const_pointer_cast<lh::element>(document.get_over_element());
    document.on_mouse_leave(redrawn); // else its :hover styles would stay
    return element;
}
#endif

bool isSubmit(const Element& element)
{
    const std::string type = attribute(element, "type");
    return (is(element, "input") && type == "submit") || (is(element, "button") && (type.empty() || type == "submit"));
}

} // namespace

// --- What litehtml asks of its host. Nothing is drawn here: it is noted as marks.

class PageLayout::Engine final : public lh::document_container
{
public:
    Engine(PageLayout& page, const Point& view, double scale, PictureSize pictureSize)
        : view(view),
          page_(page),
          scale_(scale),
          pictureSize_(std::move(pictureSize))
    {}
    ~Engine() { document = nullptr; } // it gives its fonts back

    struct Font
    {
        int size;
        bool bold, isUnderlined;
    };
    static const Font& fontOf(lh::uint_ptr handle)
    {
        static constexpr Font smallest{1, false, false}; // litehtml 0.9 asks for none where letters have no size
        return handle ? *reinterpret_cast<const Font*>(handle) : smallest;
    }

    int formOf(Element element) const
    {
        while (element && !is(element, "form"))
            element = element->parent();
        return element ? int(std::ranges::find(forms, element) - forms.begin()) : -1;
    }

    // --- Letters

    lh::uint_ptr create_font(const char*, int size, int weight, lh::font_style, unsigned decoration,
                             lh::font_metrics* metrics) override
    {
        const Font& font = fonts_.emplace_back(
            Font{std::clamp(size, 1, largestSize), weight >= 600, bool(decoration & lh::font_decoration_underline)});
        metrics->height = face_.lineHeight(font.size);
        metrics->ascent = face_.ascent(font.size);
        metrics->descent = metrics->height - metrics->ascent;
        metrics->x_height = font.size * 2 / 3; // so that "middle" is that of Chinese characters
        return reinterpret_cast<lh::uint_ptr>(&font);
    }
    void delete_font(lh::uint_ptr) override {}
    int pt_to_px(int points) const override
    {
        return points > 0 ? std::max(toInt(points * scale_ + 0.5), 1) : toInt(points * scale_);
    }
    int get_default_font_size() const override { return pt_to_px(usualSize); }
    const char* get_default_font_name() const override { return "serif"; }

    int text_width(const char* text, lh::uint_ptr font) override
    {
        int width = 0;
        for (const char32_t character : toCodePoints(text))
            width += face_.glyph(character, fontOf(font).size, fontOf(font).bold).advance;
        return width;
    }

    void split_text(const char* text, const std::function<void(const char*)>& onWord,
                    const std::function<void(const char*)>& onSpace) override
    {
        std::string word;
        const auto endWord = [&] {
            if (!word.empty()) onWord(std::exchange(word, {}).c_str());
        };
        char32_t before = 0;
        for (const char32_t character : toCodePoints(text)) {
            const bool isSpace = character <= ' ';
            if (isSpace || mayPart(before, character)) endWord();
            if (isSpace)
                onSpace(std::string(1, char(character)).c_str());
            else
                appendCodePoint(word, character);
            before = character;
        }
        endWord();
    }

    // Words that follow each other become one mark.
    void draw_text(lh::uint_ptr, const char* text, lh::uint_ptr handle, lh::web_color color,
                   const lh::position& place) override
    {
        const Font& font = fontOf(handle);
        const Rect box = rectOf(place);
        const TextLook look{"", double(font.size), rgbOf(color), font.bold};
        auto& marks = page_.marks_;
        if (Mark* last = marks.empty() ? nullptr : &marks.back();
            last && last->kind == Mark::words && last->look == look && last->isUnderlined == font.isUnderlined &&
            last->box.y == box.y && last->box.right() == box.x && last->visible == clips_.back())
        {
            last->text += text;
            last->box.width += box.width;
        } else {
            marks.push_back({Mark::words, box, clips_.back(), look, 1, text, false, font.isUnderlined});
        }
    }

    void draw_list_marker(lh::uint_ptr, const lh::list_marker& marker) override
    {
        fill(rectOf(marker.pos), marker.color);
    }

    // --- Grounds, pictures and borders

    void load_image(const char* source, const char*, bool) override { pictureSize_(source); }

    void get_image_size(const char* source, const char*, lh::size& size) override
    {
        const Point own = pictureSize_(source);
        size.width = pt_to_px(int(own.x));
        size.height = pt_to_px(int(own.y));
    }

#ifdef LITEHTML_BEFORE_0_9
    void draw_background(lh::uint_ptr, const lh::background_paint& paint) override { drawGround(paint); }
    void set_clip(const lh::position& place, const lh::border_radiuses&, bool, bool) override { clip(place); }
#else
    void draw_background(lh::uint_ptr, const std::vector<lh::background_paint>& paints) override
    {
        std::for_each(paints.rbegin(), paints.rend(), [this](const auto& paint) { drawGround(paint); });
    }
    void set_clip(const lh::position& place, const lh::border_radiuses&) override { clip(place); }
#endif
    void clip(const lh::position& place) { clips_.push_back(overlapOf(clips_.back(), rectOf(place))); }
    void del_clip() override
    {
        if (clips_.size() > 1) clips_.pop_back();
    }

    void drawGround(const lh::background_paint& paint)
    {
        if (paint.is_root && paint.color.alpha) {
            page_.ground_ = rgbOf(paint.color);
            page_.groundAlpha_ = paint.color.alpha / 255.0;
        } else {
            fill(rectOf(paint.clip_box), paint.color);
        }
        if (paint.image.empty() || paint.image_size.width <= 0 || paint.image_size.height <= 0) return;
        const Rect box{double(paint.position_x), double(paint.position_y), double(paint.image_size.width),
                       double(paint.image_size.height)};
        Rect filled = rectOf(paint.clip_box);
        if (paint.repeat == lh::background_repeat_repeat_y)
            filled = overlapOf(filled, {box.x, filled.y, box.width, filled.height});
        if (paint.repeat == lh::background_repeat_repeat_x)
            filled = overlapOf(filled, {filled.x, box.y, filled.width, box.height});
        page_.marks_.push_back({.kind = Mark::picture,
                                .box = box,
                                .visible = overlapOf(clips_.back(), filled),
                                .text = paint.image,
                                .repeats = paint.repeat != lh::background_repeat_no_repeat});
    }

    void draw_borders(lh::uint_ptr, const lh::borders& borders, const lh::position& place, bool) override
    {
        const Rect box = rectOf(place);
        const auto widthOf = [](const lh::border& side) {
            return side.style > lh::border_style_hidden ? double(side.width) : 0;
        };
        const double right = widthOf(borders.right), bottom = widthOf(borders.bottom);
        fill({box.x, box.y, box.width, widthOf(borders.top)}, borders.top.color);
        fill({box.x, box.bottom() - bottom, box.width, bottom}, borders.bottom.color);
        fill({box.x, box.y, widthOf(borders.left), box.height}, borders.left.color);
        fill({box.right() - right, box.y, right, box.height}, borders.right.color);
    }

    // --- The view

    void get_client_rect(lh::position& client) const override { client = {0, 0, int(view.x), int(view.y)}; }

    void get_media_features(lh::media_features& media) const override
    {
        media.type = lh::media_type_screen;
        media.width = media.device_width = int(view.x);
        media.height = media.device_height = int(view.y);
        media.color = 8;
    }

    // --- What a page gets no say in: other files, the window and the pointer

    void import_css(std::string&, const std::string&, std::string&) override {}
    void link(const lh::document::ptr&, const Element&) override {}
    void set_base_url(const char*) override {}
    void set_caption(const char*) override {}
    void set_cursor(const char*) override {}
    void on_anchor_click(const char*, const Element&) override {}
    void transform_text(std::string&, lh::text_transform) override {}
    void get_language(std::string&, std::string&) const override {}
    Element create_element(const char*, const lh::string_map&, const lh::document::ptr&) override { return {}; }

    const Point view;
    lh::document::ptr document;
    std::vector<Element> forms;

private:
    void fill(const Rect& box, const lh::web_color& color)
    {
        if (color.alpha && box.width > 0 && box.height > 0)
            page_.marks_.push_back(
                {Mark::fill, box, clips_.back(), {.font = "", .color = rgbOf(color)}, color.alpha / 255.0});
    }

    PageLayout& page_;
    const double scale_;
    const PictureSize pictureSize_;
    Typeface& face_ = FontBook::instance().typeface();
    std::deque<Font> fonts_;
    std::vector<Rect> clips_{{0, 0, view.x, 1e9}};
};

// --- The page

PageLayout::PageLayout(std::string_view html, const Point& view, double scale, PictureSize pictureSize)
    : engine_(std::make_unique<Engine>(*this, view, scale, std::move(pictureSize)))
{
    requireShallow(html);
    engine_->document = documentOf(withMarksInside(inPoints(html)), engine_.get());
    if (!engine_->document->root()) throw Error("the page cannot be read");
    for (const Element& form : engine_->document->root()->select_all("form"))
        engine_->forms.push_back(form);
    layOut();
}

PageLayout::~PageLayout() = default;

void PageLayout::layOut()
{
    lh::document& document = *engine_->document;
    document.render(int(engine_->view.x));
    height_ = document.height();
    marks_.clear();
    fields_.clear();
    const lh::position all{0, 0, int(engine_->view.x), int(std::max(height_, engine_->view.y))};
    document.draw(0, 0, 0, &all);

    for (const Element& input : document.root()->select_all("input")) {
        const std::string type = attribute(input, "type"), value = attribute(input, "value");
        const lh::web_color color = colorOf(input);
        lh::font_metrics metrics;
        const lh::uint_ptr font = fontOf(input, metrics);
        lh::position place = isVisible(input) ? input->get_placement() : lh::position();
        if (isSubmit(input)) {
            const int width = engine_->text_width(value.c_str(), font);
            place = {place.x + (place.width - width) / 2, place.y + (place.height - metrics.height) / 2, width,
                     metrics.height};
            if (isVisible(input)) engine_->draw_text(0, value.c_str(), font, color, place);
        } else if (fields_.size() < mostFields) {
            fields_.push_back({engine_->formOf(input),
                               attribute(input, "name"),
                               value,
                               rectOf(place),
                               {"", double(Engine::fontOf(font).size), rgbOf(color)},
                               toInt(toNumber(std::string_view(attribute(input, "maxlength")))),
                               type == "password"});
        }
    }
}

double PageLayout::anchorY(std::string_view name) const
{
    const auto root = engine_->document->root();
    for (const char* key : {"id", "name", "autofocus"}) {
        if (name.empty() != (key == std::string_view("autofocus"))) continue;
        for (Element element : root->select_all(textOf("[", key, "]"))) {
            if (!name.empty() && attribute(element, key) != name) continue;
            while (isInLine(element) && firstIn(element))
                element = firstIn(element); // what flows in a line has no place but that of its words
            return element->get_placement().y - spaceAbove(element);
        }
    }
    return 0;
}

std::string PageLayout::actionOf(int form) const { return attribute(engine_->forms.at(std::size_t(form)), "action"); }

PageLayout::Target PageLayout::targetAt(double x, double y) const
{
    for (Element element = elementAt(*engine_->document, int(x), int(y)); element; element = element->parent()) {
        if (isSubmit(element)) return {.submits = engine_->formOf(element)};
        if (is(element, "a") && element->get_attr("href")) return {.link = attribute(element, "href")};
    }
    return {};
}

} // namespace rt
