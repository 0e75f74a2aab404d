// What a phone tells of itself, and its switch for silence. Elsewhere, and where the extension fails, the answers are
// empty.
#pragma once

#include "ane/NativeLibrary.h"

namespace game {

class DeviceInformation final : public rt::Counted, public rt::EventDispatcher
{
public:
    static constexpr auto EXTENSION_ID = "com.kiv.deviceInformation";
    static DeviceInformation& manager() { return rt::singleton<DeviceInformation>(); }

    static constexpr auto NETWORKINFOCHANGEEVENT = "networkInfoChange"; // data {typeNetwork}
    static constexpr auto OS = "os", version = "version", NAME = "name", MACAdress = "MACAdress",
                          platformName = "platformName", localizedModel = "localizedModel", model = "model",
                          countryCode = "countryCode", languageCode = "languageCode", resolutionCode = "resolutionCode",
                          IDFA = "IDFA"; // of getDeviceInformation()
    enum Orientation
    {
        UIDeviceOrientationUnknown,
        UIDeviceOrientationPortrait,
        UIDeviceOrientationPortraitUpsideDown,
        UIDeviceOrientationLandscapeLeft,
        UIDeviceOrientationLandscapeRight,
        UIDeviceOrientationFaceUp,
        UIDeviceOrientationFaceDown
    };

    static void apply(); // lets the game's sound follow the switch; raises when that fails

    rt::Value getDeviceInformation(); // after one failure it is asked nothing more
    int getIntDeviceOrientation() const;
    rt::Value getNetWorkInfo() const;
    void showFiveStar(const std::string& id) const { ask("device_showFiveStar", {id}); }
    void showMessage(const std::string& text) const { ask("showMessage_device", {text}); }
    void vibrate(double duration = 0) const { ask("VibrateDevice", {duration}); }

private:
    friend DeviceInformation& rt::singleton<DeviceInformation>();
    DeviceInformation();

    rt::Value ask(const rt::Key& function, const rt::Arguments& arguments = {}) const;
    void onStatus(rt::Event& event);

    NativeLibrary context_;
    std::string network_;
};

} // namespace game
