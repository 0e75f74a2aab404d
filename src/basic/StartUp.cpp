#include "basic/StartUp.h"

#include "ane/Channels.h"
#include "ani2d/AniManager.h"
#include "ani3d/AniManager3D.h"
#include "basic/Application.h"
#include "basic/ApplicationConfigure.h"
#include "basic/ApplicationShell.h"
#include "basic/LoginProgress.h"
#include "basic/SectionRegister.h"
#include "basic/Timings.h"
#include "basic/account/SessionShell.h"
#include "basic/chooseGame/ChooseGame.h"
#include "basic/language/SetLanguage.h"
#include "basic/net/NetworkBasic.h"
#include "basic/stream/StreamWrapper.h"
#include "basic/uextatvsystem/GScripts.h"
#include "basic/usrdtsystem/GConDtSystem.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "component/CompanyLogo.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "google/GoogleStore.h"
#include "manager/TalkingDataManager.h"
#include "manager/TalkingdataTrackManager.h"
#include "particle/ParticlePlayer.h"
#include "pushnotifications/PushManager.h"
#include "runtime/app/App.h"
#include "runtime/app/Stage.h"
#include "runtime/display/DecodeAhead.h"
#include "runtime/display/Texture.h"
#include "runtime/media/AudioDevice.h"
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Convert.h"
#include "script/ScriptManager.h"
#include "utils/ApplicationError.h"
#include "utils/ApplicationState.h"
#include "utils/CacheClass.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/Log.h"
#include "utils/Platform.h"
#include "utils/Statistician.h"
#include "utils/buffer/BufferManager.h"
#include "utils/comm/ShortConnection.h"
#include "utils/configure/Configures.h"
#include "utils/events/TouchObjects.h"
#include "utils/font/Fonts.h"
#include "utils/load/LoadFile.h"
#include "utils/math/MathEx.h"
#include "utils/net/Net.h"
#include "utils/resource/Resources.h"
#include "utils/server/Servers.h"
#include "utils/styles/UIStyle.h"
#include "utils/textures/BasicTextures.h"
#include "utils/textures/Textures.h"
#include "utils/view/View.h"
#include "world/World.h"
#include "world/game/GameCopyBase.h"

namespace game {

namespace {

using Configure = ApplicationConfigure;

constexpr double clickToleranceCm = 0.5;

// --- As soon as the channel is known

constexpr void (*ofTheChannel[])() = {
    [] { TalkingdataTrackManager::instance().start(); },
    [] { TavinIosAne::instance().registerAnalytics(Channel::sourceObj()); },
    [] {
        if (Channel::sourceObj()["autoLogin"].truthy()) ApplicationShell::logInByChannel();
    },
};

// What the login screen needs, while the stage settles.
void readLoginPictures()
{
    Fonts::prepareInitBitmapFonts({});
    if (rt::GpuTexture::decodesLate) return;
    const bool isWide = rt::Stage::instance().width() > rt::Stage::instance().height();
    for (const std::string atlas : {isWide ? "pc_login_back0" : "login_back0", "login", "common", "buttons"}) {
        const auto file =
            Resources::readData(Application::NAME, "textures/textureAtlas/" + atlas + ".atf", DataType::binary);
        if (const auto bytes = file.as<rt::ByteBuffer>()) rt::decodeAhead(bytes->view());
    }
}

// --- Services that need no display, in the order in which they need each other

void chooseBudget()
{
    const auto budget = Platform::budget();
    // What a phone keeps compressed lies unpacked here, and its screens would be decoded again and again.
    const int unpacked = ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::MOBILE ? 4 : 1;
    BasicTextures::setLimitMemary(budget.textureBytes * unpacked);
    Application::mapType = budget.bigMaps ? Application::BIGMAPTEXTURE : Application::SMALLMAPTEXTURE;
}

void startNet()
{
    Log::start();
    Net::init(Configure::NET_LOADERS);
    ShortConnection::setPhp(std::string(Configure::WEB_LOGIC_PHP));
    ShortConnection::setNetParam("source", Channel::source());
    ShortConnection::setNetParam("lang", Configure::LANGUAGE);
    ShortConnection::setNetParam("version", Configure::CLIENT_VER);
    ShortConnection::setNetParam("newcompress", 1);
    ShortConnection::setNetParam("kivsource", Channel::source());
}

void startTables()
{
    Configures::doLoginPrepareConfig();
    GConDtSystem::instance().init();
}

void wipeAndExit()
{
    Application::forceClearStoreDir();
    Application::exit();
}

void startResources()
{
    Resources::outList = std::ranges::count(Configure::outListSrcArr, Channel::source());
    Resources::wipeAndExit = rt::handler(&wipeAndExit);
    Resources::init();
}

void startAnalytics()
{
    TalkingDataManager::instance().paramObj = Channel::sourceObj();
    TalkingDataManager::instance().start();
    ApplicationShell::startTongji();
}

void askForServers()
{
    Servers::setServerUrls(Configure::GET_SERVER_URLS);
    Servers::refreshServers(Channel::source(), Configure::CLIENT_VER);
}

void noteClientVersion()
{
    Cookie::basic().set("client_ver", Configure::CLIENT_VER);
    Cookie::flush();
}

constexpr void (*services[])() = {
    &chooseBudget, // before there are many textures
    &CompanyLogo::show,
    &startNet,
    &startTables,
    &startResources,
    &startAnalytics,
    [] { StreamWrapper::instance().init(); },
    &askForServers,
    [] { Statistician::projectDir = rt::File::storage(); },
    [] { ApplicationState::setSystemIdleMode("keepAwake"); },
    &noteClientVersion,
    [] { BufferManager::instance().init(); },
    &Application::refreshPackInfo,
    &PushManager::init,
    &readLoginPictures,
    [] { rt::AudioDevice::instance(); }, // a missing sound card takes a tenth of a second to be noticed
};

// --- What stands on the display

void createSectionLayers()
{
    const auto bottom = View::getContainByKey("bottomSprite"), top = View::getContainByKey("topSprite");
    const auto addTo = [](rt::Sprite& parent) {
        const auto container = rt::make<rt::Sprite>();
        parent.addChild(container);
        return container;
    };
    Sections::init();
    for (std::size_t type = 0; type < sectionTypes; ++type)
        Sections::registerContains(SectionType(type), {View::getRenderByKey("bottom3D"), addTo(*bottom),
                                                       View::getRenderByKey("top3D"), addTo(*top)});
}

void startTouch()
{
    TouchObjects::init();
    TouchObjects::addRoot(View::getContainByKey("bottomSprite").get(), "bottomSprite");
    TouchObjects::addRoot(View::getContainByKey("topSprite").get(), "topSprite", true);
}

constexpr void (*displayed[])() = {
    &createSectionLayers,
    [] { MathEx::defaultView = View::getRenderByKey("bottom3D"); },
    [] {
        particle::ParticlePlayer::bottomView3D = particle::Particle::bottomView3D = View::getRenderByKey("bottom3D");
    },
    [] { world::World::init(View::getRenderByKey("bottom3D"), UIStyle::stageHeight(), UIStyle::stageWidth()); },
    [] { world::GameCopyBase::bottomLayer = View::getContainByKey("bottomSprite"); },
    &AniManager::init,
    &AniManager3D::init,
    &startTouch,
    [] { script::ScriptManager::instance().setup(View::getContainByKey("topSprite")); },
    &SectionRegister::init,
    &NetworkBasic::init,
    [] { ApplicationShell::resetGlobalTouchMovie(); },
};

void openLogin() { Sections::actSection("Login", {}, Application::NAME); }

void checkLastRun()
{
    ApplicationError::openCheck({.tell = ApplicationShell::tell,
                                 .ask = ApplicationShell::ask,
                                 .wipe = rt::handler(&Application::forceClearStoreDir),
                                 .exit = rt::handler(&Application::exit)});
}

constexpr void (*opening[])() = {
    &LoginProgress::start,
    &openLogin,
    [] { GScripts::instance().runScript("GameInitDY"); },
    [] { LoadFile::instance().init(); },
    [] { SessionShell::checkVersion({}); }, // an update that the server has announced meanwhile
    &checkLastRun,
    &CacheClass::startCreateCache, // behind the login screen, which must not wait for it
};

// A service that fails is reported, and the start goes on with the others.
void run(std::span<void (*const)()> steps)
{
    for (const auto step : steps)
        rt::guarded(Application::NAME, step);
}

class Chain : public rt::Counted
{
public:
    static Chain& instance() { return rt::singleton<Chain>(); }

    void listen()
    {
        rt::App::instance().addEventListener(rt::App::invoke, rt::handler(this, &Chain::onInvoke));
        rt::Stage::instance().addEventListener(rt::Stage::resize, rt::handler(this, &Chain::start));
    }

    bool isDone = false;

private:
    void onInvoke() // also when the program is called again while it runs
    {
        isInvoked_ = true;
        start();
    }

    void start()
    {
        if (!isInvoked_ || !rt::Stage::instance().isOpen() || std::exchange(isBegun_, true)) return;
        Timings::end("window");
        Platform::detect();
        if (!Channel::read()) {
            rt::report(Application::NAME, rt::Error("读取游戏渠道相关配置失败: res/config.obj"));
            return rt::App::instance().exit(1);
        }
        run(ofTheChannel);
        SetLanguage::showSetLanguage(rt::handler(this, &Chain::chooseScreen));
    }

    void chooseScreen() { ChooseGame::show(Channel::sourceObj(), rt::handler(this, &Chain::startServices)); }

    void startServices()
    {
        const rt::Value gameType = Channel::sourceObj()["gameType"];
        if (gameType.truthy()) Configure::GAME_TYPE = rt::toText(gameType);
        Timings::end("choices");
        UIStyle::init(rt::handler(this, &Chain::fetchExpansion)); // the services start while the stage settles
        run(services);
        Timings::end("services");
    }

    void fetchExpansion()
    {
        if (!(Channel::sourceObj()["platFormType"] == "googleStore")) return createLayers();
        GoogleStore::instance().init(rt::handler(this, &Chain::createLayers));
    }

    void createLayers()
    {
        Timings::end("stage settled", true);
        UiBaseConfig::init();
        TouchObjects::setClickTolerance(UIStyle::translateCmToPx(clickToleranceCm));
        View::init(rt::handler(this, &Chain::createTextures), UIStyle::stageWidth(), UIStyle::stageHeight());
    }

    void createTextures()
    {
        Timings::end("display layers");
        if (BanHaoVerifying::banHaoDefaultColor()) Textures::DEFAULT_MISS_COLOR = 0;
        Textures::initDefaultTexture(rt::handler(this, &Chain::fillLayers), Textures::DEFAULT_MISS_COLOR);
    }

    void fillLayers()
    {
        Timings::end("default textures");
        UiBaseConfig::setFont("flashFont", "PingFang SC Medium");
        Fonts::prepareInitBitmapFonts(rt::handler(this, &Chain::onFonts));
        run(displayed);
        Timings::end("screens");
    }

    // The fonts may answer before the layers are filled.
    void onFonts() { rt::App::instance().after(0, rt::handler(this, &Chain::open)); }

    void open()
    {
        Timings::end("fonts");
        run(opening);
        rt::endDecodingAhead();
        isDone = true;
        Timings::end("login screen");
        Timings::print();
    }

    bool isInvoked_ = false, isBegun_ = false;
};

} // namespace

void StartUp::begin() { Chain::instance().listen(); }

bool StartUp::isDone() { return Chain::instance().isDone; }

} // namespace game
