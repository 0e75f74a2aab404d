// The window and the surface that the game is laid out on. One unit is one pixel of the drawable.
#pragma once

#include "runtime/value/Event.h"

namespace rt {

struct Point
{
    double x = 0, y = 0;
    bool operator==(const Point&) const = default;
};

struct Rect
{
    double x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool contains(double px, double py) const { return px >= x && py >= y && px <= right() && py <= bottom(); }
};

class Stage final : public Counted, public EventDispatcher
{
public:
    static Stage& instance();

    static const Key resize;
    static const Key gpuLost; // everything on the GPU is gone; the context itself can be used again

    // Makes the window with its OpenGL ES 3 context. A hidden one needs no display at all. Fills in the Facts that
    // nobody has set.
    struct Window
    {
        std::string title = "Vermilion";
        int width = 1280, height = 720;
        bool hidden = false;
        int leastSide = 0; // of the stage: a smaller window shows its whole picture, scaled down
    };
    void open(const Window& window);
    bool isOpen() const;

    int width() const { return width_; }
    int height() const { return height_; }
    // The stage has the new size before the next line runs. If the window manager grants another, one more resize
    // follows. Places and sizes of windows are in the desktop's units, like the screen's in Facts.
    void setWindow(int x, int y, int width, int height);
    Rect window() const;
    bool isMinimised() const;

    // From now on the stage keeps its size: another window size shows the whole picture scaled evenly, between bars.
    void fix();
    Rect outputRect() const; // where the stage stands in the window, in window pixels

    std::uint32_t backgroundColor = 0; // 0xRRGGBB, until the layers bring their own

    void present(); // shows what was drawn; does not wait for the monitor

private:
    friend Stage& singleton<Stage>();
    friend class Input;
    friend class Driver;
    Stage();
    ~Stage() override;

    void hear(int windowEvent);
    void readSize(); // of the drawable; sets the stage's and raises "resize" unless it is fixed

    // Between stage units and the units in which the desktop reports the pointer. Without a window they are the same.
    Point fromWindow(Point place) const;
    Point toWindow(Point place) const;
    bool contains(Point place) const;

    struct State;
    std::unique_ptr<State> state_;
    int width_ = 0, height_ = 0;
};

} // namespace rt
