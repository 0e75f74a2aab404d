#include "runtime/media/WebPage.h"

#include "runtime/app/App.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/NativeText.h"
#include "runtime/display/Spelling.h"
#include "runtime/display/Sprite.h"
#include "runtime/io/Address.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Text.h"

namespace rt {

const Key WebPage::error{"error"}, WebPage::complete{"complete"}, WebPage::scrolling{"scrolling"};
const Key WebPage::locationChanging{"locationChanging"}, WebPage::locationChange{"locationChange"};

namespace {

using Mark = PageLayout::Mark;

constexpr std::size_t largestPage = 1 << 20, largestPictureFile = 4 << 20, mostPictures = 64;
constexpr int largestSide = 2048;
constexpr double tapReach = 10, wheelStep = 30, thumbWidth = 5; // px
constexpr double glideMs = 320, slowest = 0.02, restMs = 100;

bool meets(const Rect& box, double top, double height) { return box.bottom() > top && box.y < top + height; }

} // namespace

std::string escapeHtml(std::string_view text)
{
    std::string safe;
    for (const char one : text)
        safe += std::string_view("&<>\"'").find(one) == text.npos ? std::string(1, one) : textOf("&#", int(one), ";");
    return safe;
}

// --- What is seen: only the marks in view

class WebPage::Face final : public Sprite
{
public:
    explicit Face(const WebPage& page) : page_(page) {}

protected:
    void drawContent(Renderer2D& renderer) override
    {
        const Rect view{0, 0, page_.viewport_.width, page_.viewport_.height};
        renderer.clip(view);
        if (!page_.layout_) return renderer.fill(view, 0x1F1A17);
        renderer.fill(view, page_.layout_->ground(), page_.layout_->groundAlpha());

        const double top = std::round(page_.scrollY_);
        for (Mark const& mark : page_.layout_->marks()) {
            if (!meets(mark.visible, top, view.height) || (!mark.repeats && !meets(mark.box, top, view.height)))
                continue;
            if (mark.kind == Mark::words) {
                drawWords(renderer, mark, top);
                continue;
            }
            const Rect& whole = mark.repeats ? mark.visible : mark.box;
            const double left = std::max(whole.x, mark.visible.x), upper = std::max(whole.y, mark.visible.y);
            const Rect part{left, upper - top, std::min(whole.right(), mark.visible.right()) - left,
                            std::min(whole.bottom(), mark.visible.bottom()) - upper};
            if (part.width <= 0 || part.height <= 0) continue;
            if (mark.kind == Mark::fill)
                renderer.fill(part, mark.look.color, mark.alpha);
            else
                drawPicture(renderer, mark, part, top);
        }
        drawThumb(renderer, view);
    }

private:
    void drawWords(Renderer2D& renderer, const Mark& mark, double top)
    {
        Typeface& typeface = FontBook::instance().typeface();
        const int size = int(mark.look.size);
        const double baseline = mark.box.y - top + typeface.ascent(size);
        double pen = mark.box.x;
        quads_.clear();
        for (const char32_t character : respelled(toCodePoints(mark.text))) {
            if (pen >= mark.visible.right()) break;
            const Glyph& glyph = typeface.glyph(character, size, mark.look.bold);
            const auto& [page, source] = GlyphPages::instance().find(glyph);
            if (page)
                quads_.push_back({page,
                                  source,
                                  {pen + glyph.left, baseline + glyph.top, source.width, source.height},
                                  mark.look.color});
            pen += glyph.advance;
        }
        renderer.glyphs(quads_);
        if (mark.isUnderlined) renderer.fill({mark.box.x, baseline + size / 5, mark.box.width, 1}, mark.look.color);
    }

    void drawPicture(Renderer2D& renderer, const Mark& mark, const Rect& part, double top) const
    {
        const auto found = page_.pictures_.find(mark.text);
        if (found == page_.pictures_.end() || !found->second) return;
        const GpuTexture& picture = *found->second;
        const double across = picture.width() / mark.box.width, down = picture.height() / mark.box.height;
        const Rect source{(part.x - mark.box.x) * across, (part.y + top - mark.box.y) * down, part.width * across,
                          part.height * down};
        renderer.picture(picture, part, cornersOf(source), 0xFFFFFF, mark.repeats);
    }

    void drawThumb(Renderer2D& renderer, const Rect& view) const
    {
        const double whole = page_.layout_->height(), width = thumbWidth * page_.scale_;
        if (whole <= view.height) return;
        const double length = std::max(view.height * view.height / whole, 8 * width);
        const double y = page_.scrollY_ / (whole - view.height) * (view.height - length);
        renderer.fill({view.width - 1.5 * width, y, width, length}, 0x8A7350, 0.7);
    }

    const WebPage& page_;
    std::vector<GlyphQuad> quads_;
};

// --- On the stage

WebPage::WebPage() : face_(make<Face>(*this)) {}

WebPage::~WebPage()
{
    stopLoading();
    setOnStage(false);
}

void WebPage::setViewport(const Rect& viewport)
{
    viewport_ = viewport;
    face_->moveTo(std::round(viewport.x), std::round(viewport.y));
}

bool WebPage::onStage() const { return face_->onStage(); }

void WebPage::setOnStage(bool onStage)
{
    if (onStage == this->onStage()) return;
    if (onStage) {
        GpuStage::instance().overlayRoot().addChild(face_);
        face_->addEventListener(Node2D::frame, handler(this, &WebPage::glide));
        Input::instance().addTaker(Input::Above::page, *this);
    } else {
        face_->removeEventListeners();
        face_->removeFromParent();
        Input::instance().removeTaker(*this);
    }
    placeFields();
}

void WebPage::dispose()
{
    setMoving(false);
    removeEventListeners();
    stopLoading();
    setOnStage(false);
    fields_.clear();
    layout_.reset();
    pictures_.clear();
}

// --- Loading

void WebPage::load(Source source)
{
    stopLoading();
    source_ = std::move(source);
    if (!source_->isWeb) return show(source_->html, "");
    const std::string address = resolveAddress("", source_->address);
    if (address.empty()) return tellSoon(error, "no address of the web");
    fetch({.address = address}, largestPage, handler(this, &WebPage::onPage));
}

void WebPage::reload()
{
    if (source_) load(*source_);
}

void WebPage::back()
{
    if (history_.empty()) return;
    load(history_.back());
    history_.pop_back();
}

void WebPage::stopLoading()
{
    App::instance().cancel(std::exchange(answer_, 0));
    for (const auto& call : std::exchange(calls_, {}))
        call->close();
}

void WebPage::fetch(const HttpRequest& request, std::size_t mostBytes, const Handler<void(const HttpReply&)>& done)
{
    const HttpReply tooLarge{.bytes = {}, .error = "it is too large"};
    const auto onReply = [=](const HttpReply& reply) { done(reply.bytes.size() > mostBytes ? tooLarge : reply); };
    const auto onProgress = [=, this, index = calls_.size()](double loaded, double total) {
        if (std::max(loaded, total) <= double(mostBytes)) return;
        calls_[index]->close();
        done(tooLarge);
    };
    calls_.push_back(http(request, handler(this, onReply), handler(this, onProgress)));
}

void WebPage::onPage(const HttpReply& reply)
{
    if (!reply.ok) return tellSoon(error, reply.error);
    const auto anchor = source_->address.find('#');
    show(reply.text(), anchor == std::string::npos ? "" : source_->address.substr(anchor + 1));
}

void WebPage::show(const std::string& html, std::string_view anchor)
{
    fields_.clear();
    layout_.reset();
    pictures_.clear();
    if (html.size() > largestPage) return tellSoon(error, "it is too large");
    try {
        layout_ = std::make_unique<PageLayout>(toUtf8(html), Point{viewport_.width, viewport_.height}, scale_,
                                               [this](const std::string& source) { return pictureSize(source); });
    } catch (const Error& failure) {
        return tellSoon(error, failure.text());
    }
    makeFields();
    speed_ = 0;
    scrollTo(layout_->anchorY(anchor));
    tellSoon(complete);
}

void WebPage::tellSoon(const Key& type, const Value& data)
{
    App::instance().cancel(answer_);
    answer_ = App::instance().after(0, handler(this, [this, type, data] { dispatchEvent(type, data); }));
}

// --- Pictures

// The first question for a picture fetches it.
Point WebPage::pictureSize(const std::string& source)
{
    if (!pictures_.contains(source) && pictures_.size() < mostPictures) {
        pictures_[source] = nullptr;
        if (!source_->isWeb) {
            takePicture(source, readPicture(source));
        } else if (const auto address = resolveAddress(source_->address, source); isSameHost(address, source_->address))
        {
            fetch({.address = address}, largestPictureFile, handler(this, [this, source](const HttpReply& reply) {
                      if (!reply.ok || !layout_) return;
                      takePicture(source, reply.bytes);
                      layout_->layOut();
                      scrollTo(scrollY_);
                  }));
        }
    }
    const auto found = pictures_.find(source);
    return found == pictures_.end() || !found->second ? Point()
                                                      : Point{found->second->width(), found->second->height()};
}

void WebPage::takePicture(const std::string& source, ByteView bytes)
{
    if (const auto bitmap = decodeNow(bytes, largestSide))
        pictures_[source] = GpuTexture::fromBitmap(bitmap, "page picture", "bgra", true);
}

// --- Forms and links

void WebPage::makeFields()
{
    for (const auto& [form, name, value, box, look, maxChars, isPassword] : layout_->fields()) {
        const auto& field = fields_.emplace_back(make<NativeText>());
        field->setText(value);
        field->setFontSize(look.size);
        field->setColor(look.color);
        field->setMaxChars(maxChars);
        field->setDisplayAsPassword(isPassword);
        field->addEventListener(Input::keyUp, handler(this, [this, form = form](Event& event) {
                                    const int code = static_cast<KeyEvent&>(event).code;
                                    if (code == enterKey || code == keypadEnterKey) submit(form);
                                }));
    }
}

// A field stands above the page and is not cut at its edge, so it shows only while all of it is in view.
void WebPage::placeFields()
{
    for (std::size_t i = 0; i < fields_.size(); ++i) {
        Rect box = layout_->fields()[i].box;
        box.x += face_->x();
        box.y += face_->y() - std::round(scrollY_);
        fields_[i]->setViewport(box);
        fields_[i]->setOnStage(onStage() && box.width > 0 && box.y >= viewport_.y &&
                               box.bottom() <= viewport_.bottom());
    }
}

void WebPage::submit(int form)
{
    if (form < 0 || !layout_ || !source_->isWeb) return;
    const std::string address = resolveAddress(source_->address, layout_->actionOf(form));
    if (!isSameHost(address, source_->address)) return;
    const Value values = record();
    for (std::size_t i = 0; i < fields_.size(); ++i)
        if (const auto& field = layout_->fields()[i]; field.form == form && !field.name.empty())
            values.set(field.name, fields_[i]->text());
    stopLoading();
    fetch({.address = address, .method = "POST", .form = values}, largestPage, handler(this, &WebPage::onPage));
}

void WebPage::follow(const std::string& link)
{
    const Ref<WebPage> alive(this); // a listener may close it
    const bool isWithin = link.starts_with('#');
    const std::string address = isWithin ? link : resolveAddress(source_->address, link);
    if (address.empty()) return;
    Event changing(locationChanging, address);
    dispatchEvent(changing);
    if (changing.isCancelled() || !layout_) return;
    if (isWithin) {
        scrollTo(layout_->anchorY(link.substr(1)));
    } else {
        history_.push_back(*source_);
        loadAddress(address);
    }
    dispatchEvent(locationChange, address);
}

// --- The pointer

bool WebPage::takes(double x, double y)
{
    const auto isThere = [&](const auto& field) { return field->onStage() && field->viewport().contains(x, y); };
    return viewport_.contains(x, y) && std::ranges::none_of(fields_, isThere);
}

void WebPage::pointer(PointerEvent& event)
{
    const std::int64_t now = App::instance().now();
    const double elapsed = double(now - movedAt_);
    if (event.type == Input::wheel) {
        speed_ = 0;
        scrollTo(scrollY_ - event.delta * wheelStep * scale_);
    } else if (event.type == Input::mouseDown) {
        pressedAt_ = {event.x, event.y};
        heldY_ = event.y;
        movedAt_ = now;
        isHeld_ = true;
        isDragged_ = std::exchange(speed_, 0) != 0; // a touch that stops it is no tap
    } else if (event.type == Input::mouseMove) {
        isDragged_ |= std::hypot(event.x - pressedAt_.x, event.y - pressedAt_.y) > tapReach * scale_;
        if (!isDragged_) return;
        const double step = std::exchange(heldY_, event.y) - event.y;
        if (elapsed > 0) speed_ = step / elapsed;
        movedAt_ = now;
        setMoving(true);
        scrollTo(scrollY_ + step);
    } else if (event.type == Input::mouseUp) {
        isHeld_ = false;
        movedAt_ = now;
        if (elapsed > restMs) speed_ = 0;
        if (!isDragged_) tap(event.x, event.y);
    }
}

void WebPage::tap(double x, double y)
{
    if (!layout_) return;
    for (const auto& field : fields_)
        field->blur();
    const auto [link, form] = layout_->targetAt(x - viewport_.x, y - viewport_.y + scrollY_);
    link ? follow(*link) : submit(form);
}

void WebPage::glide()
{
    if (isHeld_ || !isMoving_) return;
    const std::int64_t now = App::instance().now();
    const double elapsed = double(now - std::exchange(movedAt_, now)), wanted = scrollY_ + speed_ * elapsed;
    scrollTo(wanted);
    speed_ *= std::exp(-elapsed / glideMs);
    if (std::abs(speed_) >= slowest && scrollY_ == wanted) return;
    speed_ = 0;
    setMoving(false);
}

void WebPage::setMoving(bool isMoving)
{
    if (std::exchange(isMoving_, isMoving) != isMoving) dispatchEvent(scrolling, isMoving);
}

void WebPage::scrollTo(double y)
{
    scrollY_ = std::clamp(y, 0.0, layout_ ? std::max(layout_->height() - viewport_.height, 0.0) : 0);
    placeFields();
}

// --- What it shows

std::string WebPage::textInView() const
{
    std::string text;
    if (!layout_) return text;
    for (const Mark& mark : layout_->marks())
        if (mark.kind == Mark::words && meets(mark.box, scrollY_, viewport_.height)) text += mark.text;
    return text;
}

std::optional<Point> WebPage::whereIs(std::string_view words) const
{
    if (!layout_) return {};
    for (const Mark& mark : layout_->marks()) {
        const auto at = mark.kind == Mark::words ? mark.text.find(words) : words.npos;
        if (at == words.npos) continue;
        const double share = (double(at) + double(words.size()) / 2) / double(mark.text.size());
        const Point place{viewport_.x + mark.box.x + share * mark.box.width,
                          viewport_.y + mark.box.y + mark.box.height / 2 - scrollY_};
        if (viewport_.contains(place.x, place.y)) return place;
    }
    return {};
}

} // namespace rt
