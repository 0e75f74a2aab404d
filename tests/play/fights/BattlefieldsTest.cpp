// Each battlefield by itself, from its own camera and with somebody on every seat. Stills: build/pictures/scenes/.
#include "basic/fight/SceneBae.h"
#include "content/make/Roles.h"
#include "runtime/value/Json.h"
#include "tests/play/scenes/ShowRoom.h"
#include "world/object/DisplayObject.h"

using game::world::World;
using rt::Value;

namespace {

using Battlefields = testing::TestWithParam<bool>;

rt::scene::Vec3 pointOf(const Value& at) { return {at["x"].number(), at["y"].number(), at["z"].number()}; }

} // namespace

TEST_P(Battlefields, ShowBothSidesClearOfTheControls)
{
    const bool isWide = GetParam();
    const int width = isWide ? 1280 : 540, height = isWide ? 720 : 960;
    const auto room = rt::make<ShowRoom>(width, height);
    const auto view = World::defaultView;
    for (int i = 0; i < 6; ++i) {
        const std::string key = rt::textOf(isWide ? "h_" : "", "cj_", i);
        const Value data =
            rt::json::parse(textIn(rt::File::application().resolve("res/public/fight/scene/" + key + "/data")));
        view->camera()->setPosition(pointOf(data["postion"]));
        view->camera()->lookAt(pointOf(data["look"]));
        view->camera()->lens()->setFieldOfView(data["fieldOfView"].number());
        view->camera()->lens()->setFar(40000);
        for (const auto& [side, angle] : {std::pair{"selfPos", -90}, {"otherPos", 90}}) {
            for (const Value seat : data[side].items()) {
                const Value item = rt::deepCopy(seat);
                item.set("url", "fight/role/fight_bing_gao");
                item.set("angle", angle);
                data["show"].push(item);
            }
        }
        const auto scene = rt::make<game::SceneBae>();
        room->add({{"show/" + key, content::dataFile(data)}});
        scene->init("show/" + key, view);
        ASSERT_GT(scene->showList.size(), 16u);
        for (const auto& model : scene->showList)
            model->PlayAction("ready");
        for (int frame = 0;
             frame < 8 || std::ranges::any_of(scene->showList, [](auto& model) { return model->loading(); }); ++frame)
        {
            ASSERT_LT(frame, 300);
            for (const auto& model : scene->showList) {
                model->isUpdate = false;
                model->Update();
            }
            room->driver.step();
        }
        room->save(key);

        for (const char* side : {"selfPos", "otherPos"}) {
            for (const Value seat : data[side].items()) {
                const auto foot = view->project(pointOf(seat)),
                           head = view->project(pointOf(seat) + rt::scene::Vec3(0, 230, 0));
                EXPECT_TRUE(foot.x > width * 0.08 && foot.x < width * 0.92) << key << " " << foot.x;
                const bool isOverControls = !isWide || std::abs(foot.x - width / 2) < 260;
                EXPECT_TRUE(head.y > height * 0.12 && foot.y < height * (isOverControls ? 0.73 : 0.85))
                    << key << " " << head.y << " " << foot.y;
            }
        }
        scene->dispose();
    }
    EXPECT_EQ(room->reports, std::vector<std::string>());
}

INSTANTIATE_TEST_SUITE_P(Both, Battlefields, testing::Bool());
