// A page of HTML above everything else on the stage, scrolled by drag and wheel.
//
//     page_ = rt::make<rt::WebPage>();
//     page_->setViewport(box);
//     page_->setOnStage(true);
//     page_->loadAddress("https://example.org/news.html#today");
//
// It runs no scripts and loads no style sheets. Pictures come from the page's own host only, and for a page that is
// given as text from whoever gave it. It opens at the anchor of its address, or else at the first element with
// "autofocus". A form has fields of one line; it is posted to the page's own host, and the answer replaces the page.
#pragma once

#include "runtime/app/Input.h"
#include "runtime/io/Http.h"
#include "runtime/media/PageLayout.h"

namespace rt {

class GpuTexture;
class NativeText;

std::string escapeHtml(std::string_view text); // makes a foreign text, say a player's name, harmless in a page

class WebPage final : public Counted, public EventDispatcher, private PointerTaker
{
public:
    static const Key error, complete; // data of the first: why
    // Before and after a link is followed; data: its address. cancel() on the first stays where it is. What the program
    // loads and what a form brings is no change of location.
    static const Key locationChanging, locationChange;
    static const Key scrolling; // data: whether it is dragged or still glides

    WebPage();
    ~WebPage() override;

    // --- These two count from the next load on
    void setViewport(const Rect& viewport);
    void setScale(double scale) { scale_ = scale; } // stage pixels for one px

    void setOnStage(bool onStage);
    bool onStage() const;
    Handler<Bytes(const std::string& source)> readPicture; // for pages that are given as text; none: no bytes

    // --- Each answers with "complete" or "error" in a later turn, unless another load comes first
    void loadText(std::string_view html) { load({.html = std::string(html)}); }
    void loadAddress(std::string_view address) { load({.address = std::string(address), .isWeb = true}); }
    void reload(); // never posts a form again
    void back();   // to the page from which a link was followed; nothing without one

    void dispose(); // silent from now on

    // --- What it shows
    double scrollY() const { return scrollY_; }
    void scrollTo(double y);
    std::string textInView() const;
    std::optional<Point> whereIs(std::string_view words) const; // on the stage, if they are in view
    const std::vector<Ref<NativeText>>& fields() const { return fields_; }

private:
    class Face;
    struct Source
    {
        std::string address = {}, html = {};
        bool isWeb = false;
    };

    void load(Source source);
    void stopLoading();
    void fetch(const HttpRequest& request, std::size_t mostBytes, const Handler<void(const HttpReply&)>& done);
    void onPage(const HttpReply& reply);
    void show(const std::string& html, std::string_view anchor);
    void tellSoon(const Key& type, const Value& data = {});

    Point pictureSize(const std::string& source);
    void takePicture(const std::string& source, ByteView bytes);

    void makeFields();
    void placeFields();
    void submit(int form);
    void follow(const std::string& link);

    bool takes(double x, double y) override;
    void pointer(PointerEvent& event) override;
    void tap(double x, double y);
    void glide();
    void setMoving(bool isMoving);

    Rect viewport_;
    double scale_ = 1;
    Ref<Face> face_;
    std::optional<Source> source_;
    std::vector<Source> history_;
    std::vector<Ref<HttpCall>> calls_;
    std::uint32_t answer_ = 0;

    std::unique_ptr<PageLayout> layout_;
    std::map<std::string, Ref<GpuTexture>> pictures_; // none: asked for, and not there
    std::vector<Ref<NativeText>> fields_;             // one for each of the layout's

    double scrollY_ = 0, speed_ = 0; // pixels a millisecond
    Point pressedAt_;
    double heldY_ = 0;
    std::int64_t movedAt_ = 0;
    bool isHeld_ = false, isDragged_ = false, isMoving_ = false;
};

} // namespace rt
