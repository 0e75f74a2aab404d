#include "basic/chooseGame/ChoicePanel.h"

#include "runtime/display/Box.h"
#include "runtime/display/Overlay.h"
#include "runtime/io/File.h"
#include "runtime/media/Picture.h"

namespace game {

namespace {

constexpr double panelWidth = 626, panelHeight = 444, margin = 10;
constexpr double titleTop = 26, rowMiddle = 182, captionTop = 266, buttonTop = 354;
constexpr double rowWidth = 570, widestGap = 50, buttonOffset = 120;
constexpr std::uint32_t lacquer = 0x241714, gold = 0xA67C3A, shadow = 0x000000;
constexpr double pictureAlpha = 0.5;

template <class T>
rt::Ref<T> put(rt::Sprite& to, double x, double y, const rt::Ref<T>& node)
{
    node->moveTo(std::floor(x), std::floor(y));
    to.addChild(node);
    return node;
}

void drawPanel(rt::Sprite& panel)
{
    for (double spread = 16; spread > 0; spread -= 2)
        put(panel, -spread, 6 - spread,
            rt::make<rt::Box>(panelWidth + 2 * spread, panelHeight + 2 * spread, shadow, spread))
            ->setAlpha(0.05);
    put(panel, 0, 0, rt::make<rt::Quad>(panelWidth, panelHeight, lacquer));
    constexpr double inset = 8, line = 1.5;
    const double width = panelWidth - 2 * inset, height = panelHeight - 2 * inset;
    for (const double y : {inset, inset + height - line})
        put(panel, inset, y, rt::make<rt::Quad>(width, line, gold));
    for (const double x : {inset, inset + width - line})
        put(panel, x, inset, rt::make<rt::Quad>(line, height, gold));
}

} // namespace

ChoicePanel::ChoicePanel(std::string_view language, const Answers& answers) : language_(language), answers_(answers)
{
    background_->setAlpha(pictureAlpha);
    root_->addChild(background_);
    root_->addChild(panel_);
    drawPanel(*panel_);
    panel_->addChild(question_);
    addButton("confirm", buttonOffset, rt::handler(this, &ChoicePanel::onConfirm));
    addButton("defaults", -buttonOffset, rt::handler(this, &ChoicePanel::onUsual));
    rt::Overlay::instance().root().addChild(root_);
    rt::Stage::instance().addEventListener(rt::Stage::resize, rt::handler(this, &ChoicePanel::layOut));
    layOut();
    if (const auto bytes = rt::File::application().inside("kivqmr_loading.jpg").read())
        loading_ = rt::decode(*bytes, rt::handler(this, &ChoicePanel::onPicture));
}

ChoicePanel::~ChoicePanel()
{
    rt::cancelDecode(loading_);
    root_->removeFromParent();
}

void ChoicePanel::ask(std::string_view title, const std::vector<std::string>& choices, int current)
{
    clear();
    const auto heading = words(title);
    put(*question_, (panelWidth - heading->width()) / 2, titleTop, heading);
    double width = 0;
    for (const auto& name : choices)
        width += choices_.emplace_back(picture(name))->width();

    const double gap = std::min(widestGap, (rowWidth - width) / std::max(double(choices.size()) - 1, 1.0));
    double x = (panelWidth - width - gap * (double(choices.size()) - 1)) / 2;
    for (std::size_t i = 0; i < choices.size(); ++i) {
        const auto& choice = put(*question_, x, rowMiddle - choices_[i]->height() / 2, choices_[i]);
        const auto caption = words(choices[i]);
        put(*question_, x + (choice->width() - caption->width()) / 2, captionTop, caption);
        choice->addEventListener(rt::Input::click, rt::handler(this, [this, i] {
                                     mark(int(i));
                                     answers_.chosen(int(i));
                                 }));
        x += choice->width() + gap;
    }
    tick_ = picture("tick");
    mark(current);
}

void ChoicePanel::clear()
{
    question_->removeAll();
    choices_.clear();
}

void ChoicePanel::mark(int choice)
{
    for (std::size_t i = 0; i < choices_.size(); ++i) {
        const bool isMarked = int(i) == choice;
        choices_[i]->setTint(isMarked ? 0xFFFFFF : 0x9C9C9C);
        if (!isMarked) continue;
        const double out = 8; // it hangs over the corner like a seal that was put there by hand
        put(*question_, choices_[i]->x() + choices_[i]->width() - tick_->width() + out, choices_[i]->y() - out, tick_);
    }
}

void ChoicePanel::addButton(std::string_view name, double offset, const rt::EventHandler& clicked)
{
    const auto image = words(name);
    image->addEventListener(rt::Input::click, clicked);
    put(*panel_, (panelWidth - image->width()) / 2 + offset, buttonTop, image);
}

rt::Ref<rt::Image> ChoicePanel::picture(std::string_view name) const
{
    const std::string path = "start/" + std::string(name) + ".png";
    const auto bytes = rt::File::application().inside(path).read();
    const auto bitmap = bytes ? rt::decodeNow(*bytes) : nullptr;
    if (!bitmap) rt::note("ChooseGame", path + " cannot be read");
    return rt::make<rt::Image>(
        rt::GpuTexture::fromBitmap(bitmap ? bitmap : rt::make<rt::Bitmap>(100, 40, 0xFF806040), path, "bgra", true));
}

void ChoicePanel::onPicture(const rt::Ref<rt::Bitmap>& bitmap)
{
    loading_ = 0;
    if (bitmap) background_->reImage(rt::GpuTexture::fromBitmap(bitmap, "ChooseGame", "bgra", true));
    layOut();
}

void ChoicePanel::layOut()
{
    const double width = rt::Stage::instance().width(), height = rt::Stage::instance().height();
    const double scale =
        std::min({1.0, (width - 2 * margin) / panelWidth, (height - 2 * margin) / panelHeight}); // small windows
    panel_->setScaleX(scale);
    panel_->setScaleY(scale);
    panel_->moveTo(std::floor((width - panelWidth * scale) / 2), std::floor((height - panelHeight * scale) / 2));
    if (!background_->texture()) return;
    const double cover = std::max(width / background_->texture()->width(), height / background_->texture()->height());
    background_->setScaleX(cover);
    background_->setScaleY(cover);
    background_->moveTo((width - background_->width()) / 2, (height - background_->height()) / 2);
}

} // namespace game
