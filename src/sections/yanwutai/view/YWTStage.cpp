#include "sections/yanwutai/view/YWTStage.h"

#include "basic/usrdtsystem/UGenList.h"
#include "runtime/value/Random.h"
#include "sections/createcustgeneral/data/CreateGenData.h"
#include "world/effect/BaseParticle.h"
#include "world/events/WorldEvent.h"

namespace game {

using rt::scene::Vec3;
using world::DisplayObject;

namespace {

constexpr auto MODULE = "YanWuTaiRankFirstList";

// clang-format off
constexpr std::array<const char*, 2> pairs[]{
    {"gm1002", "gm1018"}, {"gm1002", "gm1028"}, {"gm1010", "gm1054"}, {"gm1011", "gm1016"},
    {"gm1015", "gm1047"}, {"gm1016", "gm1018"}, {"gm1016", "gm1039"}, {"gm1018", "gm1052"},
    {"gm1045", "gm1047"}, {"gm1045", "gm1069"}, {"gm1047", "gm1053"}, {"gm1048", "gm1052"},
    {"gm1048", "gm1054"}, {"gm1052", "gm1069"}, {"gm1053", "gm1054"}, {"gm1064", "gm1010"},
};

struct Rider
{
    const char *iconId, *weapon, *action;
    int weaponType;
};
constexpr Rider riderRows[]{{"gh9003", "prop20212", "ywt1", 1}, {"gh9002", "prop20115", "ywt2", 2}};
const Vec3 start{51.654, 0, -4705.388}; // from where their actions carry them

struct Keyframe
{
    int frame;
    Vec3 point;
};
const Keyframe positions[]{
    {0, {471.918, 544.796, -3255.73}},   {38, {212.31, 207.963, -1961.708}},  {48, {207.37, 208.978, -1945.271}},
    {68, {127.021, 188.945, -1111.706}}, {69, {-129.517, 196.343, -209.792}}, {75, {-47.616, 217.309, -508.252}},
    {81, {390.609, 157.386, -719.333}},  {82, {697.367, 157.596, -843.555}},  {86, {732.894, 159.221, -858.581}},
    {96, {660.006, 158.194, -811.029}},  {122, {317.759, 126.714, -588.545}}, {128, {174.553, 111.345, -553.304}},
    {156, {97.165, 129.9, -737.525}},    {172, {29.405, 129.9, -765.632}},    {188, {45.142, 129.243, -742.048}},
    {197, {242.785, 131.859, -633.974}},
};
const Keyframe looks[]{
    {0, {-10, 253.638, -267.519}},        {38, {-10, 253.638, -1221.873}},      {48, {-9.921, 250.842, -1222.513}},
    {68, {-221.348, 179.642, 151.393}},   {69, {-264.651, 179.642, 146.076}},   {75, {-251.213, 502.516, -198.558}},
    {81, {-105.435, 131.022, -503.301}},  {96, {-105.236, 108.872, -504.919}},  {122, {-113.394, 113.505, -519.791}},
    {127, {-113.394, 113.505, -519.791}}, {133, {-119.472, 114.973, -470.292}}, {156, {-231.256, 167.365, 7.108}},
    {172, {-197.705, 101.038, -4.2}},     {188, {-220.823, 101.038, -7.039}},   {197, {-263.992, 134.66, -92.931}},
};

struct Effect
{
    int frame;
    const char* name;
    double scale;
    Vec3 at;
    int angle;
};
const Effect effects[]{
    {41, "qmlz202", 1, {39.696, 242.543, -1115.663}, 180},
    {82, "qmlz254", 1.9, {-115.268, 4.159, -351.365}, 90},
    {127, "qmlz202", 1, {-70.691, 188.098, -544.503}, 0},
    {187, "qmlz255", 1.5, {-122.475, 107.954, -118.202}, 0},
};
// clang-format on

// Nothing on a keyframe itself, so that a segment of one frame is a cut.
std::optional<Vec3> pointAt(std::span<const Keyframe> track, int frame)
{
    for (std::size_t i = 1; i < track.size(); ++i)
        if (const Keyframe &from = track[i - 1], &to = track[i]; from.frame < frame && frame < to.frame)
            return from.point + (to.point - from.point) * (double(frame - from.frame) / (to.frame - from.frame));
    return {};
}

// The low sun of the scene's paintings.
class YWTLight
{
public:
    static YWTLight& instance() { return rt::singleton<YWTLight>(); }

    YWTLight()
    {
        sun_->color = 0xFFD9A0;
        sun_->ambientColor = 0xFFF0E0;
        sun_->ambient = 0.85;
        sun_->diffuse = 0.4;
    }

    void setLight(DisplayObject& model) const
    {
        model.SetMaterialAttri("lightPicker", picker_);
        model.SetMaterialAttri("gloss", 0);
    }

private:
    const rt::Ref<rt::scene::DirectionalLight> sun_ = rt::make<rt::scene::DirectionalLight>(Vec3(0.6, -0.45, -0.3));
    const rt::Ref<rt::scene::LightPicker> picker_ =
        rt::make<rt::scene::LightPicker>(std::vector<rt::Ref<rt::scene::Light>>{sun_});
};

void setBox(rt::scene::View& view, const rt::Rect& box)
{
    view.x = box.x;
    view.y = box.y;
    view.setWidth(box.width);
    view.setHeight(box.height);
}

// Its action carries it far from where it stands, so it is drawn wherever the camera looks.
void play(DisplayObject& model, const char* action, int fromFrame)
{
    model.setIsMeshShowAll(true);
    model.PlayAction(action, {.angle = 0, .beginFrame = fromFrame, .forcePlay = true});
}

void step(DisplayObject& model, std::string_view shadowJoint)
{
    model.isUpdate = false;
    model.Update();
    const Vec3 above = YWTStage::placeOf(model, shadowJoint);
    model.shadowContain()->setPosition({above.x, model.shadowContain()->y(), above.z});
}

} // namespace

YWTStage::YWTStage(const rt::Ref<rt::scene::View>& view, const rt::Rect& box)
    : formerBox_{view->x, view->y, view->width(), view->height()}
{
    setBox(*view, box);
    scene_->releaseTime = 60; // he is often back from a ladder within that
    scene_->init("fight/scene/ywt/data", view);
    camera_->init(view);
    camera_->setActive(1);
    camera_->camera3D()->lens()->setFar(20000);
    camera_->camera3D()->lens()->setFieldOfView(90);
    camera_->setPosition(positions[0].point);
    camera_->setLookAt(looks[0].point);

    const auto& pair = pairs[rt::randomIndex(int(std::size(pairs)))];
    const bool isSwapped = rt::random() > 0.5;
    for (std::size_t i = 0; i < pair.size(); ++i)
        addPair(i, pair[i ^ isSwapped]);

    modelKey_ = DelayCall::addFrameEvtFun(MODULE, rt::handler(this, &YWTStage::stepModels));
    startActions();
    cameraKey_ = DelayCall::addFrameEvtFun(MODULE, rt::handler(this, &YWTStage::stepCamera));
}

YWTStage::~YWTStage()
{
    DelayCall::dlt(cameraKey_);
    DelayCall::dlt(modelKey_);
    for (std::size_t i = 0; i < riders_.size(); ++i) {
        riders_[i]->Release(0);
        horses_[i]->Release(0);
    }
    setBox(*camera_->view3D(), formerBox_);
    camera_->dispose();
    scene_->dispose();
}

// A model tells where its joints are without the quarter turn that the stage has given it.
Vec3 YWTStage::placeOf(const DisplayObject& model, std::string_view joint)
{
    const int index = model.GetSkeletonIndex(joint);
    const Vec3 way = index < 0 ? Vec3() : model.GetSkeletonPose(index);
    return start + Vec3(-way.z, way.y, way.x);
}

void YWTStage::addPair(std::size_t index, const char* modelId)
{
    const Rider& row = riderRows[index];
    CreateGenData made;
    made.iconId = row.iconId;
    const rt::Value record = made.genObj();
    record["cfg"].set("modelId", modelId);
    record["cfg"].set("w0TypeList", rt::array({row.weaponType}));
    record["cfg"].set("roleType", General::ROLETYPE_GENERAL); // a secretary is smaller, and so would be his way
    record.set("grade", 0);
    record.set("mainWpn", rt::record({{"id", row.weapon}, {"num", 1}, {"timeStamep", 1555984060}}));
    const auto general = General::borrow(MODULE);
    general->resetGeneral(ConGenBase::CUST_CR_GEN_ID, record);

    const auto& rider = riders_[index] = rt::make<GenBase>();
    const auto& horse = horses_[index] = rt::make<DisplayObject>();
    rider->id = rt::textOf("generalBaseRun_ma", index); // two loads of one id would cancel each other
    horse->id = rt::textOf("horseRun_ma", index);
    for (DisplayObject* model : {static_cast<DisplayObject*>(rider.get()), horse.get()}) {
        model->SetParentContain(scene_->contain3d);
        model->moveTo(start);
        model->setRotationY(-90);
        model->shadowScaleFix = 1;
        model->setUseShadow(DisplayObject::SHADOW_PLANE);
        model->addEventListener(world::WorldEvent::COMPLETE, rt::handler(this, [this, model, index] {
                                    YWTLight::instance().setLight(*model);
                                    if (model == horses_[1].get()) model->skin.SetOneTextureByName("PIC1.PNG", {}, -1);
                                    play(*model, riderRows[index].action, frame_); // it may come late
                                }));
    }
    rider->setGeneral(general.ref());
    rider->hideBaseParticles();
    horse->SetURL(GenBase::HORSE_MODEL);
}

void YWTStage::startActions() const
{
    for (std::size_t i = 0; i < riders_.size(); ++i) {
        play(*riders_[i], riderRows[i].action, -2);
        play(*horses_[i], riderRows[i].action, -2);
    }
}

void YWTStage::stepModels() const
{
    for (const auto& rider : riders_)
        step(*rider, "Bone_weapon_R");
    for (const auto& horse : horses_)
        step(*horse, "Bone_Saddle");
    scene_->update(); // its banners
}

void YWTStage::stepCamera()
{
    if (frame_ == FRAMES) {
        frame_ = 0;
        startActions();
    }
    ++frame_;
    if (const auto position = pointAt(positions, frame_)) camera_->setPosition(*position);
    camera_->setLookAt(pointAt(looks, frame_).value_or(camera_->nowLook()));

    for (const Effect& effect : effects)
        if (effect.frame == frame_)
            world::BaseParticle::createParticle(rt::record({{"name", effect.name},
                                                            {"scale", effect.scale},
                                                            {"angle", effect.angle},
                                                            {"offsetX", effect.at.x},
                                                            {"offsetY", effect.at.y},
                                                            {"offsetZ", effect.at.z}}),
                                                scene_->contain3d);
}

} // namespace game
