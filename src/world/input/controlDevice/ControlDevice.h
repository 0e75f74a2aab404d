// Where the presses of keys and game pads come from. A device sends "status" {level, code}: the name of a control, and
// its value as a text.
#pragma once

#include "runtime/app/Device.h"
#include "runtime/common.h"

namespace game::world {

class ControlDevice : public rt::Counted, public rt::EventDispatcher
{
public:
    static constexpr auto STATUS = "status";
    static constexpr auto UP = "handControlUp", DOWN = "handControlDown", LEFT = "handControlLeft",
                          RIGHT = "handControlRight", A = "handControlA", B = "handControlB", X = "handControlX",
                          Y = "handControlY", LEFT_SHOULDER = "c", RIGHT_SHOULDER = "d", START = "start";

    static ControlDevice& ofSystem();

    // It listens from the first Init to the last Release, so a new input may come before the old one goes.
    void Init();
    void Release();
    virtual bool active() const { return true; }

    double valueOf(const std::string& control) const; // 0 unless it is held

protected:
    virtual void open() = 0;
    virtual void close() = 0;

    // A control is held as far as the most of its keys, buttons and sticks is. Only changes are told.
    void report(const std::string& control, const std::string& source, double value);
    void releaseSources(std::string_view beginning);

private:
    std::map<std::string, std::map<std::string, double>> buttonObject_;
    int users_ = 0;
};

// The keyboard, and all game pads of the system.
class ControlKeyBoard final : public ControlDevice
{
public:
    static ControlKeyBoard& instance() { return rt::singleton<ControlKeyBoard>(); }

private:
    void open() override;
    void close() override { endLife(); }
    void onKey(rt::Event& event);
    void onPad(const rt::Event& event);
    void onPadRemoved(const rt::Event& event);
};

// The controller of an iPhone, which is asked in each frame while it is connected.
class ControlDeviceIos final : public ControlDevice
{
public:
    static ControlDeviceIos& instance() { return rt::singleton<ControlDeviceIos>(); }
    bool active() const override { return isActive_; }

private:
    void open() override;
    void close() override;
    void OnStatus(const rt::Event& event);
    void poll();

    rt::Ref<rt::Extension> gameInput_;
    bool isActive_ = false;
};

} // namespace game::world
