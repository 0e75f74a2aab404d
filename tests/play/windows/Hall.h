// A stage with the game's own content on which screens can be opened, over a ground where the map would be.
#pragma once

#include "basic/component/back/BackGround.h"
#include "core/Sections.h"
#include "tests/play/gallery/Gallery.h"

struct Hall : Gallery
{
    static constexpr double usualScale = 96 / 155.5; // of a desktop

    Hall(int width, int height, double scale = usualScale) : Gallery(width, height, scale)
    {
        using namespace game;
        Sections::init();
        const auto bottom = View::getContainByKey("bottomSprite");
        const auto scene = rt::make<rt::scene::View>();
        for (std::size_t i = 0; i < sectionTypes; ++i) {
            const auto behind = rt::make<rt::Sprite>(), before = rt::make<rt::Sprite>();
            bottom->addChild(behind);
            stage()->addChild(before);
            Sections::registerContains(SectionType(i), {scene, behind, scene, before});
        }
        const auto ground = BackGround::getObject();
        ground->resetBackGround(1);
        Sections::getSecContian(SectionType::MAP).bottomSprite->addChild(ground);
    }

    // A strip of shade for each bar that the screen shows.
    void shadeBars(const game::Section& screen) const
    {
        using Ui = game::UiBaseConfig;
        const double bottom = screen.getBottomBarValue() ? Ui::bottomWH_WithoutShade() : 0;
        for (const auto& [y, height] : {std::pair{0.0, Ui::topH1()}, {Ui::stageH() - bottom, bottom}}) {
            const auto bar = rt::make<rt::Quad>(Ui::stageW(), height, 0x120C0A);
            bar->setAlpha(0.8);
            bar->setY(y);
            game::Sections::getSecContian(game::SectionType::MDIBAR).topSprite->addChild(bar);
        }
    }

    bool tap(const rt::Key& button) // false when a player could not
    {
        const auto place = game::TouchObjects::whereToTap("ButtonBase", button.text() + "_buttonBk");
        if (place) driver.tap(place->x, place->y);
        driver.step(8);
        return bool(place);
    }
    static bool open(const game::Section& screen, const rt::Value& actPar = {})
    {
        return game::Sections::actSection(screen.name(), actPar, "Test");
    }

    // The first one of that class below a node.
    template <class T>
    static rt::Ref<T> find(const rt::Node2D& node)
    {
        const auto* sprite = dynamic_cast<const rt::Sprite*>(&node);
        if (!sprite) return {};
        for (const auto& child : sprite->children()) {
            if (auto* found = dynamic_cast<T*>(&*child)) return rt::Ref<T>(found);
            if (const auto found = find<T>(*child)) return found;
        }
        return {};
    }
};
