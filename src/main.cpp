// vermilion [--content DIR] [--data DIR] [--services FILE] [--as DEVICE] [--language TAG] [--size WxH]
//           [--script FILE] [--timings]
//
// Starts the game. --content is the folder of the game's files and --data where the player's own are kept; --services
// names the file in which a server says where it is; --as plays a phone ("android", "ios") at a desk; --language
// ("zh-CN", "zh-TW") stands for the device's; --script plays the lines of a file, or with "-" of the standard input,
// on a hidden window; --timings tells how long each stage of the start took.
#include "basic/ApplicationConfigure.h"
#include "basic/StartUp.h"
#include "basic/Timings.h"
#include "basic/play/PlayScript.h"
#include "basic/play/PlayVerbs.h"
#include "runtime/app/Facts.h"
#include "runtime/app/ProgramLock.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "runtime/io/File.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "sections/Screens.h"

#include <iostream>
#include <sys/stat.h>

namespace {

using Options = std::map<std::string, std::string>;

Options readOptions(std::span<char*> arguments)
{
    Options options{{"--content", ""}, {"--data", ""},         {"--services", ""}, {"--as", ""},
                    {"--script", ""},  {"--size", "1280x720"}, {"--language", ""}};
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        if (arguments[i] == std::string_view("--timings")) {
            game::Timings::isOn = true;
            continue;
        }
        const auto option = options.find(arguments[i]);
        if (option == options.end()) throw rt::Error(std::string("unknown option ") + arguments[i]);
        if (++i == arguments.size()) throw rt::Error(option->first + " needs a value");
        option->second = arguments[i];
    }
    return options;
}

rt::Stage::Window windowFor(const Options& options)
{
    const auto size = rt::split(options.at("--size"), "x");
    rt::Stage::Window window;
    window.width = rt::plainIndex(size.front());
    window.height = rt::plainIndex(size.back());
    if (size.size() != 2 || window.width < 1 || window.height < 1) throw rt::Error("--size is written as 1280x720");
    window.hidden = !options.at("--script").empty();
    window.leastSide = 720; // on less the texts and buttons of some screens would lie on each other
    return window;
}

int playScript(rt::Driver& driver, const std::string& file)
{
    driver.setDrawEvery(0); // nobody looks but at pictures
    rt::GpuTexture::decodesLate = true;
    const int result = game::PlayScript(driver).play(file);
    rt::App::instance().exit(); // as the player leaves, so that the next start finds all that he had
    driver.step();
    return std::max(result, int(rt::reportedErrors() > 0));
}

int start(std::span<char*> arguments)
{
    const auto options = readOptions(arguments);
    game::Timings::end("program loaded");
    std::optional<rt::Driver> driver;
    if (!options.at("--script").empty()) driver.emplace();
    if (!options.at("--as").empty() && !rt::Facts::instance().becomeLike(options.at("--as")))
        throw rt::Error("--as knows android, ios, mac and windows");
    if (!options.at("--language").empty()) rt::Facts::instance().language = options.at("--language");

    rt::File::setRoots(options.at("--content"), options.at("--data"));
    if (!rt::lockForThisProgram(rt::File::beside("lock").path()))
        throw rt::Error("the game is running already with these data");
    rt::File::storage().makeFolders();
    ::chmod(rt::File::storage().path().c_str(), S_IRWXU); // a telephone number may stand there, and keys of the player
    if (!options.at("--services").empty()) game::ApplicationConfigure::readServices(options.at("--services"));
    rt::FontBook::instance().setTypeface(rt::File::application().inside("fonts/LXGWWenKai-Regular.ttf").path());
    rt::Stage::instance().open(windowFor(options));
    rt::GpuStage::instance();
    rt::App::instance().setArguments({arguments.begin(), arguments.end()});

    game::enterPlayVerbs();
    game::enterScreens();
    game::StartUp::begin();
    return driver ? playScript(*driver, options.at("--script")) : rt::App::instance().run();
}

} // namespace

int main(int count, char** arguments)
{
    try {
        return start(std::span(arguments, std::size_t(count)).subspan(1));
    } catch (const rt::Error& error) {
        std::cerr << "vermilion: " << error.text() << '\n';
        return 1;
    }
}
