// What the bars, panels and controls of a level are made of. They are laid out for a stage whose shorter side is 720,
// whatever the size of the game's texts, since they must leave the fight in view.
#pragma once

#include "component/UiBaseConfig.h"
#include "runtime/display/Image.h"
#include "runtime/display/TextField.h"
#include "utils/textures/Textures.h"

namespace game {

struct LevelLook
{
    static constexpr auto NAME = "LevelLook";
    static constexpr std::uint32_t cream = 0xFFF0D2, gold = 0xF0D896, ink = 0x1F1A17, brown = 0x6B4A2A,
                                   vermilion = 0xB5302A;

    static double width() { return UiBaseConfig::stageW(); }
    static double height() { return UiBaseConfig::stageH(); }
    static bool isWide() { return width() > height(); }
    static double px(double design) { return design * std::min(width(), height()) / 720; }

    static rt::Ref<rt::Image> picture(rt::Sprite& parent, const char* name)
    {
        const auto image = rt::make<rt::Image>(Textures::getTexture(NAME, name));
        setScale(*image, px(1));
        parent.addChild(image);
        return image;
    }

    // Light colours get an outline, for they stand before the scene.
    static rt::Ref<rt::TextField> text(rt::Sprite& parent, const std::string& words, double size,
                                       std::uint32_t color = cream)
    {
        const auto field =
            rt::make<rt::TextField>(1, 1, words, UiBaseConfig::bitmapFont(), std::round(px(size)), color);
        field->setAutoSize(true);
        field->setIsStroke(color != ink && color != brown);
        field->setStrokeColor(ink);
        parent.addChild(field);
        return field;
    }

    static void centre(rt::Node2D& node, double x, double y)
    {
        node.moveTo(std::round(x - node.width() / 2), std::round(y - node.height() / 2));
    }

    static void setScale(rt::Node2D& node, double scale)
    {
        node.setScaleX(scale);
        node.setScaleY(scale);
    }

    static std::string clock(int seconds) { return rt::textOf(seconds / 60, ":", rt::padded(seconds % 60, 2)); }
};

} // namespace game
