// Asks the device for a picture, cuts the middle square out of it, and shows that with the price of a new head. It
// sends nothing, and stays open until its caller disposes it.
#pragma once

#include "runtime/app/Device.h"
#include "sections/user/mod/HeadPanel.h"

namespace game {

class HeadPicturePanel : public HeadPanel
{
public:
    enum State
    {
        READY = 0, // the text is a JPEG file in Base64
        UNAVAILABLE = -1,
        CANCELLED = -2,
        FAILED = -3 // the text tells why
    };
    using Result = rt::Handler<void(int state, const std::string& text)>;
    void show(rt::Sprite& container, const rt::Key& module, const Result& result);
    void dispose(); // no answer counts any more

    static rt::Ref<rt::Bitmap> crop(const rt::Bitmap& source);

    struct Outcome
    {
        State state;
        const char* textKey = nullptr;
    };
    struct Kind
    {
        rt::PictureSource source;
        Outcome whenUnavailable, whenCancelled;
    };

protected:
    explicit HeadPicturePanel(const Kind& kind) : kind_(kind) {}

private:
    void onChosen(const rt::ChosenPicture& chosen);
    void showMedia(const rt::Ref<rt::Bitmap>& picture);
    void tell(const Outcome& outcome) const;

    const Kind kind_;
    rt::Ref<rt::Sprite> container_;
    rt::Key module_;
    Result result_;
    std::uint32_t decodeKey_ = 0;
};

template <const HeadPicturePanel::Kind& kind>
class HeadPicturePicker final : public HeadPicturePanel
{
public:
    static HeadPicturePanel& instance() { return rt::singleton<HeadPicturePicker>(); }

private:
    friend HeadPicturePicker& rt::singleton<HeadPicturePicker>();
    HeadPicturePicker() : HeadPicturePanel(kind) {}
};

namespace headPickers {
using Panel = HeadPicturePanel;
inline constexpr Panel::Outcome backedOut{Panel::FAILED, "head_cancel"};
inline constexpr Panel::Kind library{rt::PictureSource::library, {Panel::FAILED, "head_notSupport"}, backedOut},
    files{rt::PictureSource::library, {Panel::UNAVAILABLE}, {Panel::CANCELLED}},
    camera{rt::PictureSource::camera, {Panel::UNAVAILABLE}, backedOut};
} // namespace headPickers

using LocalCameraRollUI = HeadPicturePicker<headPickers::library>; // the photos of a phone
using LocalCameraPCUI = HeadPicturePicker<headPickers::files>;     // the files of a desktop
using LocalCameraUI = HeadPicturePicker<headPickers::camera>;

} // namespace game
