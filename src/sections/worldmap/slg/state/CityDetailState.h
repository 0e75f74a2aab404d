// Which cities show their labels. Screens put named records here, of which the first one counts; without any the labels
// follow the camera's zoom.
#pragma once

#include "utils/Subscriptions.h"

namespace game {

class CityDetailState final : public rt::Counted, Subscriptions
{
public:
    static constexpr auto NAME = "CityDetailState";
    static constexpr auto SHOWING = "CityDetialEvent_SHOWING", HIDE = "CityDetialEvent_HIDE"; // {cityKey, modKeyName}
    static CityDetailState& instance() { return rt::singleton<CityDetailState>(); }

    void init();
    void start() { refreshCityDetailState(false); }
    void clear();

    enum Type // how the city in the middle of attention stands among its companions
    {
        FOCUS_HIDDEN,
        FOCUS_FAINT,
        FOCUS_CLEAR
    };
    void setCityDetailState(const rt::Key& name, int type, const rt::Key& cityKey, std::vector<rt::Key> showArr);
    void clearCityDetailState(const rt::Key& name);

    void checkShowCityDetail(bool isCamera = false);
    void refreshCamreaState() { refreshCityDetailState(true); }

private:
    friend CityDetailState& rt::singleton<CityDetailState>();
    CityDetailState() = default;

    struct StateData
    {
        rt::Key name;
        int type = FOCUS_HIDDEN;
        rt::Key cityKey = {};
        std::vector<rt::Key> showArr = {};

        void show() const;
        void hide() const;
    };

    void refreshCityDetailState(bool isCamera);
    void onShowing(const rt::Key& notice, const rt::Value& data);
    void onHide(const rt::Key& notice, const rt::Value& data);

    std::vector<StateData> stateDataVec_;
    std::optional<StateData> showStateData_; // the camera's
    bool isCameraShow_ = false, isRunning_ = false;
};

} // namespace game
