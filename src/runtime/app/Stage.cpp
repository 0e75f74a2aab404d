#include "runtime/app/Stage.h"

#include "runtime/app/App.h"
#include "runtime/app/Facts.h"
#include "runtime/app/Input.h"
#include "runtime/io/File.h"
#include "runtime/media/Picture.h"

#include <SDL.h>
#include <malloc.h>

namespace rt {

const Key Stage::resize{"resize"};
const Key Stage::gpuLost{"gpuLost"};

struct Stage::State
{
    SDL_Window* window = nullptr;    // once it has a context, neither is closed: that would unload the GPU's driver,
    SDL_GLContext context = nullptr; // whose own leaks are then reported as ours
    int drawableWidth = 0, drawableHeight = 0, leastSide = 0;
    double zoom = 0;   // how much larger the window was made for a fine screen; 0 for a hidden one,
    SDL_Point putAt{}; // whose place SDL 3 forgets
    bool fixed = false, minimised = false;
};

namespace {

constexpr int leastWindow = 320; // pixels a side, in which anything can still be read
constexpr double plainDpi = 96;  // of the screen for which sizes of windows are given

// It only gets finished pictures, so it needs no depth.
constexpr std::array<std::pair<SDL_GLattr, int>, 6> surface{{
    {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
    {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
    {SDL_GL_CONTEXT_MINOR_VERSION, 0},
    {SDL_GL_DOUBLEBUFFER, 1},
    {SDL_GL_DEPTH_SIZE, 0},
    {SDL_GL_STENCIL_SIZE, 0},
}};

template <class Result>
Result need(Result result, std::string_view what)
{
    if (!result) throw Error(std::string(what) + ": " + SDL_GetError());
    return result;
}

void startVideo(bool hidden)
{
    if (hidden) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    need(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "the screen cannot be used");
    // Where SDL finds no screen it takes this one by itself, and nobody would ever see the game.
    if (!hidden && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) throw Error("there is no screen here");
    SDL_StopTextInput(); // SDL starts with it on, and an input method would then eat the game's keys
    SDL_EnableScreenSaver();
}

// The game measures its buttons and letters in centimetres. On a fine screen they take more pixels, so the window does
// too, as far as there is room; and the screen counts as just so fine that the same fits into it everywhere.
double zoomFor(const Stage::Window& window, const Facts& facts)
{
    constexpr double share = 0.9; // the rest is for its frame
    return std::max(1.0, std::min({facts.dpi / plainDpi, share * facts.usableWidth / window.width,
                                   share * facts.usableHeight / window.height}));
}

// The application's icon.png.
void setIcon(SDL_Window* window)
{
    const auto file = File::application().inside("icon.png").read();
    const auto picture = file ? decodeNow(*file) : Ref<Bitmap>();
    if (!picture) return;
    const int width = picture->width(), height = picture->height();
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(picture->pixels().data(), width, height, 32, width * 4,
                                                           SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

// Panels would hide the edges of a window that is too large with its frame. How wide the frame is, nobody knows before
// the window is seen. By then the window manager may have given it another size, or the whole screen.
void fitIntoScreen(SDL_Window* window, int askedHeight)
{
    SDL_PumpEvents();
    const int display = std::max(SDL_GetWindowDisplayIndex(window), 0);
    SDL_Rect screen, usable;
    if (SDL_GetDisplayBounds(display, &screen) != 0 || SDL_GetDisplayUsableBounds(display, &usable) != 0) return;
    if (SDL_RectEmpty(&usable)) return; // some window managers speak of the first of several screens alone
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);

    const Rect now = Stage::instance().window();
    const Rect room{double(usable.x + left), double(usable.y + top), double(usable.w - left - right),
                    double(usable.h - top - bottom)};
    const bool isAsAsked = now.height == askedHeight && now.y > screen.y; // and lies beneath its title bar
    const bool isFullScreen = !isAsAsked && now.width == screen.w && now.height == screen.h;
    if (isFullScreen || (room.contains(now.x, now.y) && room.contains(now.right(), now.bottom()))) return;
    const double zoom = std::min({1.0, room.width / now.width, room.height / now.height});
    const int width = int(now.width * zoom), height = int(now.height * zoom);
    Stage::instance().setWindow(int(room.x + (room.width - width) / 2), int(room.y + (room.height - height) / 2), width,
                                height);
}

// A software GPU takes megabytes for each frame and frees them after it. By itself the C library would hand them back
// to the system and fetch them again each time, which can cost twenty times what the rest of a frame does here.
void keepFreedMemory()
{
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_MMAP_THRESHOLD, 32 << 20); // pictures too; both would grow to this by themselves, but late or never
    mallopt(M_ARENA_MAX, 1);             // what a worker has decoded makes room for the texture that it becomes
}

} // namespace

Stage& Stage::instance() { return singleton<Stage>(); }

Stage::Stage() : state_(std::make_unique<State>()) {}

Stage::~Stage() = default;

void Stage::open(const Window& window)
{
    if (isOpen()) return;
    keepFreedMemory();
    auto& input = Input::instance(); // it prepares SDL
    startVideo(window.hidden);
    auto& facts = Facts::instance();
    facts.readDevice();

    for (const auto& [attribute, value] : surface)
        SDL_GL_SetAttribute(attribute, value);
    // Without it a hidden surface has red first, and software GPUs copy a picture into it at a tenth of the pace.
    if (window.hidden) SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
    // The surface of a hidden window never grows, so it begins as large as the screen.
    const double zoom = zoomFor(window, facts);
    const int width = window.hidden ? std::max(window.width, facts.screenWidth) : int(window.width * zoom);
    const int height = window.hidden ? std::max(window.height, facts.screenHeight) : int(window.height * zoom);
    const unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    state_->window =
        SDL_CreateWindow(window.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (state_->window) state_->context = SDL_GL_CreateContext(state_->window);
    // Old graphics cards know no OpenGL ES 3, but the processor does.
    if (constexpr auto inSoftware = "LIBGL_ALWAYS_SOFTWARE"; !isOpen() && !std::getenv(inSoftware)) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        ::setenv(inSoftware, "1", 1);
        open(window);
        ::unsetenv(inSoftware); // whatever is started from here may use the card
        return;
    }
    need(state_->window, "no window can be made");
    need(state_->context, "there is no OpenGL ES 3");
    SDL_GL_SetSwapInterval(0); // a hidden window can block the swap for good; the loop has a clock of its own
    if (window.hidden)
        SDL_SetWindowSize(state_->window, window.width, window.height);
    else
        SDL_SetWindowMinimumSize(state_->window, leastWindow, leastWindow);
    state_->leastSide = window.leastSide;
    if (!window.hidden) state_->zoom = zoom;
    readSize();
    input.listen(!window.hidden);
    if (window.hidden) return;
    setIcon(state_->window);
    fitIntoScreen(state_->window, height);
}

bool Stage::isOpen() const { return state_->context; }

void Stage::setWindow(int x, int y, int width, int height)
{
    if (!isOpen()) return;
    state_->putAt = {x, y};
    SDL_SetWindowPosition(state_->window, x, y);
    SDL_SetWindowSize(state_->window, std::max(width, 1), std::max(height, 1));
    readSize();
}

Rect Stage::window() const
{
    if (!isOpen()) return {};
    auto [x, y] = state_->putAt;
    if (state_->zoom > 0) SDL_GetWindowPosition(state_->window, &x, &y);
    int width = 0, height = 0;
    SDL_GetWindowSize(state_->window, &width, &height);
    return {double(x), double(y), double(width), double(height)};
}

bool Stage::isMinimised() const { return state_->minimised; }

void Stage::fix() { state_->fixed = true; }

Rect Stage::outputRect() const
{
    const double across = state_->drawableWidth, down = state_->drawableHeight;
    if (width_ <= 0 || height_ <= 0) return {0, 0, across, down};
    const double scale = std::min(across / width_, down / height_);
    const double width = std::round(width_ * scale), height = std::round(height_ * scale);
    return {std::floor((across - width) / 2), std::floor((down - height) / 2), width, height};
}

void Stage::present()
{
    if (isOpen()) SDL_GL_SwapWindow(state_->window);
}

void Stage::readSize()
{
    SDL_GL_GetDrawableSize(state_->window, &state_->drawableWidth, &state_->drawableHeight);
    const int across = state_->drawableWidth, down = state_->drawableHeight;
    if (state_->fixed || across <= 0 || down <= 0) return;
    // Wayland tells only after the first frame on which of several screens the window is, and how fine that one is.
    if (state_->zoom > 0) Facts::instance().dpi = plainDpi * state_->zoom * down / window().height;
    const double enlarged = std::max(1.0, double(state_->leastSide) / std::min(across, down));
    const int width = int(std::lround(across * enlarged)), height = int(std::lround(down * enlarged));
    if (width_ == width && height_ == height) return;
    width_ = width;
    height_ = height;
    dispatchEvent(resize);
}

void Stage::hear(int windowEvent)
{
    switch (windowEvent) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        if (isOpen()) readSize();
        break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN: state_->minimised = true; break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN: state_->minimised = false; break;
    }
}

Point Stage::fromWindow(Point place) const
{
    if (!isOpen()) return place;
    const Rect desktop = window(), output = outputRect();
    return {(place.x * state_->drawableWidth / desktop.width - output.x) * width_ / output.width,
            (place.y * state_->drawableHeight / desktop.height - output.y) * height_ / output.height};
}

Point Stage::toWindow(Point place) const
{
    if (!isOpen()) return place;
    const Rect desktop = window(), output = outputRect();
    return {(place.x * output.width / width_ + output.x) * desktop.width / state_->drawableWidth,
            (place.y * output.height / height_ + output.y) * desktop.height / state_->drawableHeight};
}

bool Stage::contains(Point place) const
{
    return !isOpen() || (place.x >= 0 && place.y >= 0 && place.x < width_ && place.y < height_);
}

} // namespace rt
