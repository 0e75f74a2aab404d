#include "basic/fight/BoardScene.h"

#include "runtime/scene/Pools.h"
#include "utils/sound/ModuleSoundManager.h"
#include "utils/sound/SoundManager.h"
#include "utils/styles/UIStyle.h"
#include "world/effect/BaseParticle.h"

namespace game {

namespace {

constexpr int keepTime = 2; // seconds: for a window that is opened again at once

} // namespace

BoardPiece::BoardPiece(std::string_view name, const rt::Ref<rt::scene::Container>& parent, const std::string& url)
{
    static int count = 0; // two models with one id would cancel each other's loading
    model_->id = rt::textOf(name, ++count);
    model_->SetParentContain(parent);
    show(url);
}

BoardPiece::~BoardPiece() { model_->Release(keepTime); }

void BoardPiece::show(const std::string& url)
{
    if (url != model_->url()) model_->SetURL(url);
}

void BoardPiece::step() const
{
    model_->isUpdate = false;
    model_->Update();
}

BoardScene::BoardScene(const char* path, const rt::Ref<rt::scene::View>& view, const Vec3& eye, const Vec3& lookAt)
    : pieces(rt::scene::Pools::containers().take())
{
    view->x = view->y = 0;
    view->setWidth(UIStyle::stageWidth());
    view->setHeight(UIStyle::stageHeight());
    scene->releaseTime = keepTime;
    scene->init(path, view);
    view->scene()->addChild(pieces);
    camera->init(view);
    camera->setPosition(eye);
    camera->setLookAt(lookAt);
    setVisible(true);
    SoundManager::instance().PlayBgm("sec_rxql");
}

BoardScene::~BoardScene()
{
    rt::scene::Pools::containers().giveBack(pieces);
    camera->dispose();
    scene->dispose();
    ModuleSoundManager::instance().goOn();
}

// The view is shared: a screen that covers this one may look through it with a camera of its own.
void BoardScene::setVisible(bool isVisible) const
{
    scene->contain3d->setVisible(isVisible);
    pieces->setVisible(isVisible);
    camera->setActive(isVisible);
    if (isVisible) scene->view3d->visible = true;
}

void BoardScene::playEffect(std::string_view name, const rt::Ref<rt::scene::Container>& parent, const Vec3& place,
                            double scale)
{
    world::BaseParticle::createParticle(
        rt::record(
            {{"name", name}, {"offsetX", place.x}, {"offsetY", place.y}, {"offsetZ", place.z}, {"scale", scale}}),
        parent);
}

} // namespace game
