/*
 * Puts a splash above everything else: a black ground, replaced by a picture once that is decoded,
 * with one or two lines of text near the bottom. One timer brightens the ground and steps through
 * the configured texts. Hiding stops it and either removes the splash at once or starts a second
 * timer that fades it out. All calls go to one shared Splash, where a set root_ means that it
 * stands.
 */
#include "component/CompanyLogo.h"

#include "runtime/app/App.h"
#include "runtime/display/Image.h"
#include "runtime/display/Overlay.h"
#include "runtime/display/TextField.h"
#include "runtime/io/File.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/Channel.h"
#include "utils/DelayCall.h"

namespace game {

namespace {

constexpr auto NAME = "CompanyLogo";
constexpr int brightenMs = 100, fadeMs = 60;
constexpr int ticksPerText = 3;
constexpr double pictureAspect = 2; // wider than any screen: its middle is what counts
constexpr double fontSize = 30, secondFontSize = 26, bottomGap = 110, lineGap = 5;

class Splash : public rt::Counted
{
public:
    static Splash& instance() { return rt::singleton<Splash>(); }

    void show()
    {
        // The flag stays set after removal, so a later call does not bring the splash back.
        if (wasShown_) return;
        wasShown_ = true;
        root_ = rt::make<rt::Sprite>();
        rt::Overlay::instance().root().addChild(root_);
        back_->setTexture(rt::GpuTexture::fromColor(0xFF000000));
        back_->setAlpha(0.1);
        root_->addChild(back_);
        stage().addEventListener(rt::Stage::resize, rt::handler(this, &Splash::layOut));
        layOut();
        const std::string path = rt::toText(setting("loadMap").orFalsy("kivqmr_loading.jpg"));
        if (const auto bytes = rt::File::application().inside(path).read())
            loading_ = rt::decode(*bytes, rt::handler(this, &Splash::onPicture));
        brightening_ =
            DelayCall::addTimeEvtFun(NAME, rt::function(this, &Splash::brighten), 0, 0, brightenMs, {}, false);
    }

    void hide(int delay)
    {
        // Brightening has to stop first, or it would keep raising the opacity that fade() lowers.
        // Once a fade runs, further calls change nothing, whatever their delay.
        DelayCall::dlt(std::exchange(brightening_, 0));
        if (!root_ || fading_) return;
        // Past this line the delay is above 0, which fade() relies on when it divides by it.
        if (delay <= 0) return remove();
        fadeLength_ = delay;
        fadeStart_ = rt::App::instance().now();
        fading_ = DelayCall::add(NAME, rt::function(this, &Splash::fade), 0, 0, fadeMs, false, false);
    }

    void write(std::string_view text)
    {
        // Before show() and after remove() there is no root for the lines to join, so the text is
        // dropped.
        if (!root_) return;
        const auto lines = rt::split(text, "&&");
        writeLine(first_, lines[0], fontSize);
        double bottom = stage().height() - bottomGap;
        if (lines.size() > 1) {
            writeLine(second_, lines[1], secondFontSize);
            bottom -= second_->textHeight() + lineGap;
            second_->setY(bottom + lineGap);
        } else if (second_) {
            // The field is kept for reuse, so it is blanked lest an earlier second line remain
            // under a single one.
            second_->setText("");
        }
        first_->setY(bottom - first_->textHeight());
    }

private:
    static rt::Stage& stage() { return rt::Stage::instance(); }
    static rt::Value setting(const char* key) { return Channel::sourceObj()[key]; }

    void layOut()
    {
        const double width = stage().width(), height = stage().height();
        // At height 600 the ground is 1200 wide; on a stage 1000 wide it then starts at -100 and
        // loses 100 on each side.
        back_->setWidth(setting("fullLoad").truthy() ? width : height * pictureAspect);
        back_->setHeight(height);
        back_->setX(std::floor((width - back_->width()) / 2));
    }

    void onPicture(const rt::Ref<rt::Bitmap>& bitmap)
    {
        // The decoding is over, so remove() must not cancel it any more. If no texture comes of
        // it, the black ground stays.
        loading_ = 0;
        const auto picture = rt::GpuTexture::fromBitmap(bitmap, NAME, "bgra", true);
        if (picture) back_->setTexture(picture);
    }

    void brighten()
    {
        back_->setAlpha(std::min(back_->alpha() + 0.1, 1.0));
        const rt::Value texts = setting("loadingTextArr");
        if (!texts.size()) return;
        // Ticks 1 and 2 show text 0, ticks 3 to 5 text 1, and so on; the last text stays once the
        // list is used up.
        const int text = ++ticks_ / ticksPerText;
        write(rt::toText(texts[std::min(text, texts.size() - 1)]));
    }

    void fade()
    {
        // Taken from the clock rather than counted in ticks, so late ticks do not lengthen the
        // fade: 150 ms into 600 leaves 0.75.
        const double left = 1 - double(rt::App::instance().now() - fadeStart_) / fadeLength_;
        for (const auto& part : root_->children()) // the texts, too
            part->setAlpha(left);
        if (left <= 0) remove();
    }

    void remove()
    {
        DelayCall::dlt(std::exchange(fading_, 0));
        // back_ outlives the root, so a picture that arrived later would still be set on it and
        // held for nothing.
        rt::cancelDecode(std::exchange(loading_, 0));
        stage().removeEventListener(rt::Stage::resize, rt::handler(this, &Splash::layOut));
        root_->removeFromParent();
        root_ = nullptr;
        back_->setTexture(nullptr);
    }

    void writeLine(rt::Ref<rt::TextField>& line, std::string_view text, double size) const
    {
        // Fields are made at first use and kept, so the colour is read from the configuration once
        // for each line.
        if (!line) {
            const std::uint32_t color = rt::toUint(setting("progressColor").orElse(0xFFFFFF));
            line = rt::make<rt::TextField>(0, 0, "", "", size, color);
            line->setMultiLine(true);
            line->setAutoSize(true);
            line->setHAlign("center");
        }
        // Set with every text, since layOut() adjusts only the ground when the stage changes its
        // size.
        line->setWidth(stage().width());
        line->setText(text);
        root_->addChild(line);
    }

    bool wasShown_ = false;
    rt::Ref<rt::Sprite> root_; // while the splash stands
    const rt::Ref<rt::Image> back_ = rt::make<rt::Image>();
    rt::Ref<rt::TextField> first_, second_;
    std::uint32_t loading_ = 0;
    DelayCall::Key brightening_ = 0, fading_ = 0;
    int ticks_ = 0, fadeLength_ = 0;
    std::int64_t fadeStart_ = 0;
};

} // namespace

void CompanyLogo::show() { Splash::instance().show(); }

void CompanyLogo::hide(int delay) { Splash::instance().hide(delay); }

void CompanyLogo::showLoadingText(std::string_view text) { Splash::instance().write(text); }

} // namespace game
