// A tall stage on which widgets are tried with the game's own content, and a record of what they tell their owner.
#pragma once

#include "runtime/display/TextField.h"
#include "tests/play/gallery/Gallery.h"

struct Trial : Gallery
{
    Trial() : Gallery(720, 1280) {}

    template <class T>
    rt::Borrowed<T> put(rt::Borrowed<T> widget, double x = 0, double y = 0) const
    {
        widget->moveTo(x, y);
        stage()->addChild(widget.ref());
        return widget;
    }

    // --- Callbacks that write down what they are given
    void hear(const rt::Value& what) { heard_ += rt::textOf(what, " "); }
    auto listener() { return rt::handler(this, &Trial::hear); }
    auto listener(const char* word)
    {
        return rt::handler(this, [this, word] { hear(word); });
    }
    std::string heard() { return std::exchange(heard_, {}); }

    void swipe(const rt::Point& from, const rt::Point& to, int frames = 3)
    {
        driver.drag(from, to, frames);
        driver.step();
    }
    bool press(const rt::Key& module, const rt::Key& key)
    {
        const auto place = game::TouchObjects::whereToTap(module, key);
        if (place) driver.press(place->x, place->y);
        return bool(place);
    }
    bool tapButton(const std::string& key) { return tap("ButtonBase", key + "_buttonBk"); }

    static std::string wordsOn(const rt::Node2D& node) // all that can be read there
    {
        if (!node.visible()) return "";
        if (const auto* field = dynamic_cast<const rt::TextField*>(&node)) return field->text();
        std::string words;
        if (const auto* sprite = dynamic_cast<const rt::Sprite*>(&node))
            for (const auto& child : sprite->children())
                words += wordsOn(*child);
        return words;
    }

private:
    std::string heard_;
};
