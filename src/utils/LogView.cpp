#include "utils/LogView.h"

#include "runtime/display/CanvasText.h"
#include "runtime/display/Image.h"
#include "runtime/display/Overlay.h"
#include "runtime/display/TextMarkup.h"
#include "utils/Log.h"

#include <deque>

namespace game {

namespace {

constexpr std::size_t mostLines = 200;
constexpr std::uint32_t black = 0xFF000000, white = 0xFFFFFFFF;

class Panel : public rt::Counted
{
public:
    static Panel& instance() { return rt::singleton<Panel>(); }

    void setSize(int width, int height)
    {
        width_ = std::max(width, 3);
        height_ = std::max(height, 3);
        draw();
    }

    void add(std::string line)
    {
        lines_.push_back(std::move(line));
        if (lines_.size() > mostLines) lines_.pop_front();
        draw();
    }

    bool isShown() const { return image->parent(); }

    const rt::Ref<rt::Image> image = rt::make<rt::Image>();

private:
    void draw()
    {
        const auto picture = rt::make<rt::Bitmap>(width_, height_, black);
        const rt::Rect inside{1, 1, width_ - 2.0, height_ - 2.0};
        picture->draw(*rt::make<rt::Bitmap>(1, 1, white), inside.width, inside.height, 1, 1, false);

        std::string all;
        for (const std::string& line : lines_)
            all += line + "\n";
        if (!all.empty()) all.pop_back();
        const auto text = rt::make<rt::CanvasText>();
        text->setMultiLine(true);
        text->setAutoSize("left");
        text->setWidth(inside.width);
        text->setMarkup(all);
        text->draw(*picture, 1, 1, std::min(1.0, inside.height - text->height()), true, inside); // its end is seen
        image->reImage(rt::GpuTexture::fromBitmap(picture, "LogView", "bgra", true));
    }

    std::deque<std::string> lines_;
    int width_ = 0, height_ = 0;
};

} // namespace

void LogView::init(int width, int height)
{
    auto& panel = Panel::instance();
    panel.setSize(width, height);
    rt::Overlay::instance().root().addChild(panel.image);
    Log::run = true;
}

void LogView::print(std::string_view module, std::string_view text, std::uint32_t color)
{
    auto& panel = Panel::instance();
    if (!panel.isShown()) return;
    const std::string digits = rt::toHex(0x1000000 | (color & 0xFFFFFF)).substr(1);
    panel.add(rt::textOf("[", rt::escapeMarkup(module), "] <font color=\"#", digits, "\">", rt::escapeMarkup(text),
                         "</font>"));
}

void LogView::hide() { rt::Overlay::instance().root().removeChild(Panel::instance().image); }

void LogView::setSize(int width, int height) { Panel::instance().setSize(width, height); }

void LogView::setPos(double x, double y) { Panel::instance().image->moveTo(x, y); }

} // namespace game
