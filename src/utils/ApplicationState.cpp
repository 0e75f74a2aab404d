#include "utils/ApplicationState.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/app/App.h"
#include "runtime/app/Device.h"
#include "runtime/app/Input.h"
#include "runtime/display/GpuStage.h"
#include "utils/Notice.h"

namespace game {

const rt::Key ApplicationState::ACTIVATE{"activate"};
const rt::Key ApplicationState::DEACTIVATE{"deactivate"};
const rt::Key ApplicationState::EXITING{"exiting"};
const rt::Key ApplicationState::STARTACTIVATE{"startActive"};
const rt::Key ApplicationState::APPLICATION_ESCAPE_EVENT{"application_escape_event"};

namespace {

class Watch : public rt::Counted
{
public:
    static Watch& instance() { return rt::singleton<Watch>(); }

    void tell(const rt::Key& news)
    {
        state = news;
        // A listener may change the state itself; then the others have heard of that already.
        listeners.callWhile([&] { return state == news; }, news);
    }

    rt::Key state = ApplicationState::ACTIVATE;
    rt::Subscribers<const rt::Key&> listeners{"ApplicationState"};

private:
    friend Watch& rt::singleton<Watch>();
    Watch()
    {
        auto& app = rt::App::instance();
        app.addEventListener(rt::App::activate, rt::handler(this, &Watch::onActivate));
        app.addEventListener(rt::App::deactivate, rt::handler(this, &Watch::onDeactivate));
        app.addEventListener(rt::App::exiting, rt::handler(this, &Watch::onExiting));
        rt::Input::instance().addEventListener(rt::Input::keyDown, rt::handler(this, &Watch::onKey));
        rt::GpuStage::instance().addEventListener(rt::GpuStage::recreated, rt::handler(this, &Watch::comeBack));
    }

    void onActivate()
    {
        ApplicationState::setSystemIdleMode("keepAwake"); // as since the start
        tell(ApplicationState::STARTACTIVATE);
        if (rt::GpuStage::instance().driver() != "Disposed") comeBack();
    }

    void comeBack()
    {
        if (state != ApplicationState::STARTACTIVATE) return;
        tell(ApplicationState::ACTIVATE);
        ApplicationState::stopsRendering = false;
    }

    void onDeactivate()
    {
        ApplicationState::setSystemIdleMode("normal");
        tell(ApplicationState::DEACTIVATE);
        const bool isPhone = ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::MOBILE;
        if (!std::exchange(ApplicationState::oneNoStop, false) && isPhone) ApplicationState::stopsRendering = true;
    }

    void onExiting() { tell(ApplicationState::EXITING); }

    void onKey(rt::Event& event)
    {
        const int code = static_cast<rt::KeyEvent&>(event).code;
        if (code != rt::escapeKey && code != rt::backKey) return;
        event.cancel(); // the back key would close the program
        Notice::dispatchEvent(ApplicationState::APPLICATION_ESCAPE_EVENT);
    }
};

} // namespace

void ApplicationState::addHandler(const Listener& listener) { Watch::instance().listeners.add(listener); }

void ApplicationState::dltHandler(const Listener& listener) { Watch::instance().listeners.remove(listener); }

const rt::Key& ApplicationState::state() { return Watch::instance().state; }

void ApplicationState::setState(const rt::Key& state) { Watch::instance().tell(state); }

void ApplicationState::setSystemIdleMode(std::string_view mode) { rt::Device::instance().setIdleMode(mode); }

} // namespace game
