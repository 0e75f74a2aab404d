#include "sections/user/mod/HeadPicturePanel.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/rules/Identity.h"
#include "component/Placing.h"
#include "runtime/media/Picture.h"
#include "utils/data/Base64.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int side = rules::ownHeadSide, mostPixels = 64'000'000;
constexpr HeadPicturePanel::Outcome unreadable{HeadPicturePanel::FAILED, "heand_loadError"};

} // namespace

void HeadPicturePanel::show(rt::Sprite& container, const rt::Key& module, const Result& result)
{
    dispose();
    container_ = rt::Ref<rt::Sprite>(&container);
    module_ = module;
    result_ = result;
    rt::Device& device = rt::Device::instance();
    if (!device.hasPictures(kind_.source)) return tell(kind_.whenUnavailable);
    device.choosePicture(kind_.source, say("head_selecthead"), rt::handler(this, &HeadPicturePanel::onChosen));
}

void HeadPicturePanel::dispose()
{
    if (!std::exchange(container_, nullptr)) return;
    rt::Device::instance().stopChoosingPicture();
    rt::cancelDecode(std::exchange(decodeKey_, 0));
    result_ = {};
    takeDown();
}

void HeadPicturePanel::onChosen(const rt::ChosenPicture& chosen)
{
    switch (chosen.outcome) {
    case rt::ChosenPicture::unavailable: return tell(kind_.whenUnavailable);
    case rt::ChosenPicture::cancelled: return tell(kind_.whenCancelled);
    case rt::ChosenPicture::refused: return tell({FAILED, "head_notSupport"});
    case rt::ChosenPicture::failed: return tell({FAILED, "heand_selectedError"});
    case rt::ChosenPicture::chosen: break;
    }
    const rt::PictureSize size = rt::pictureSize(chosen.file);
    const std::int64_t pixels = std::int64_t(size.width) * size.height;
    if (pixels <= 0 || pixels > mostPixels) return tell(unreadable);
    decodeKey_ = rt::decode(chosen.file, rt::handler(this, &HeadPicturePanel::showMedia), mostPixels);
}

rt::Ref<rt::Bitmap> HeadPicturePanel::crop(const rt::Bitmap& source)
{
    constexpr std::uint32_t red = 0xFFFF0000; // shows through what is transparent
    const int shorter = std::min(source.width(), source.height());
    const double scale = double(side) / shorter;
    const auto offset = [&](int length) { return -((length - shorter) / 2) * scale; };
    const auto head = rt::make<rt::Bitmap>(side, side, red);
    head->draw(source, scale, scale, offset(source.width()), offset(source.height()), false);
    return head;
}

void HeadPicturePanel::showMedia(const rt::Ref<rt::Bitmap>& picture)
{
    constexpr int waves = 2, rim = 6;
    if (!picture) return tell(unreadable);
    const auto head = crop(*picture);
    const std::string headDataStr = Base64::encodeByteArray(rt::encodeJpeg(*head));

    open(*container_, module_, waves);
    const auto preview = add(QmImage::borrow("@color@0xffDECFAE", module_));
    preview->resetTextureByBitmapData("LocalCameraPCUI", head);
    preview->setWidth(side);
    preview->setHeight(side);
    preview->moveTo(Ui::centerX() - side / 2, Ui::centerY() - side / 2);
    root_->addChild(
        makeImage("head_frame", module_, {preview->x() - rim, preview->y() - rim, side + 2 * rim, side + 2 * rim}));
    addConfirmBox(rt::handler(this, [this] { tell({CANCELLED}); }),
                  rt::handler(this, [this, headDataStr] { Result{result_}(READY, headDataStr); }));
}

void HeadPicturePanel::tell(const Outcome& outcome) const
{
    Result{result_}(outcome.state, outcome.textKey ? say(outcome.textKey) : "");
}

} // namespace game
