// The display with its textures, over pictures of plain colours that lie in a program folder without lists.
#pragma once

#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/Image.h"
#include "runtime/media/Picture.h"
#include "tests/client/resource/Assets.h"
#include "utils/textures/BasicTextures.h"
#include "utils/textures/Textures.h"
#include "utils/view/View.h"

#include "runtime/app/Driver.h"

// Sets up a hidden display whose pixels can be read back, so that tests recognise a texture by its
// plain colour, written as alpha, red, green and blue. Pictures and atlases are put into the
// program folder first; start then writes the list of atlases and brings up the resources, the
// view and the default texture in that order. After that, show places a texture on the stage and
// colorAt reads what was drawn. Reports are collected along the way for tests to compare.
constexpr std::uint32_t red = 0xFFB03020, green = 0xFF30A040, blue = 0xFF3050B0;

// In an atlas the name becomes the name of the region; in a single picture it is ignored. Later
// areas paint over earlier ones.
struct Area
{
    std::string name;
    rt::Rect where;
    std::uint32_t color = 0;
};

struct PictureWorld : rt::Counted
{
    explicit PictureWorld(int width = 120, int height = 80)
    {
        game::ApplicationConfigure::PLANT_TYPE = game::ApplicationConfigure::DESKTOP; // draws in the background too
        game::Resources::outList = true;
        rt::Stage::instance().open({.width = width, .height = height, .hidden = true});
        rt::FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
        // The sink holds a plain pointer to this object, which is why the destructor has to
        // replace it.
        rt::setReportSink([this](const rt::Report& report) { reports.emplace_back(report.text); });
    }
    ~PictureWorld() override { rt::setReportSink({}); }

    void start()
    {
        // The list must be written before the resources start. Atlases put later are missing from
        // it and need Textures::addOneTextureAtlas or ResetTextureAtlas to be noticed.
        files.configuration("app", "textureSetInfo", atlases_);
        Assets::start();
        const auto& stage = rt::Stage::instance();
        game::View::init(rt::handler(this, [] {}), int(stage.width()), int(stage.height()));
        driver.step(2);
        // isReady stays false until this handler is called, which does not happen while the
        // program is minimised.
        game::Textures::initDefaultTexture(rt::handler(this, [this] { isReady = true; }));
    }

    void putPicture(const std::string& path, int width, int height, const std::vector<Area>& areas) const
    {
        rt::Bitmap bitmap(width, height, 0xFF101010);
        for (const auto& [name, where, color] : areas)
            for (int y = int(where.y); y < where.bottom(); ++y)
                for (int x = int(where.x); x < where.right(); ++x)
                    bitmap.setPixel(x, y, color);
        // The bytes are PNG whatever the ending of the path, even for ".atf".
        files.put("app/res/public/" + path, rt::textIn(rt::encodePng(bitmap)));
    }

    void putAtlas(const std::string& name, const std::vector<Area>& areas)
    {
        putPicture("textures/textureAtlas/" + name + ".atf", 64, 64, areas);
        const auto list = rt::record();
        for (const auto& [area, where, color] : areas)
            list.set(area, rt::array({where.x, where.y, where.width, where.height, 0}));
        putList(name, list);
    }
    // Also usable alone, for a list that has no picture beside it.
    void putList(const std::string& name, const rt::Value& list)
    {
        files.putValue("app/res/public/textures/textureAtlasObj/" + name + ".obj", list);
        atlases_.set(name, rt::record({{"url", "textures/textureAtlas/" + name}}));
    }

    rt::Ref<rt::Image> show(const rt::Ref<rt::Texture>& texture, double x = 0) const
    {
        const auto image = rt::make<rt::Image>(texture);
        image->setX(x);
        game::View::getContainByKey("topSprite")->addChild(image);
        return image;
    }
    // Captures the whole frame for a single pixel, so the image must still be on the stage.
    static std::uint32_t colorAt(int x, int y) { return rt::GpuStage::instance().capture()->pixel(x, y); }

    Assets files{std::vector<Asset>{}};
    rt::Driver driver;
    std::vector<std::string> reports;
    bool isReady = false;

private:
    rt::Value atlases_ = rt::record({{"ver", 1}});
};
