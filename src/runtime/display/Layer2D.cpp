#include "runtime/display/Layer2D.h"

#include "runtime/app/App.h"

namespace rt {

const Key Layer2D::rootCreated{"rootCreated"};

void Layer2D::start()
{
    if (root_->onStage()) return;
    stage_.roots_.insert(stage_.roots_.end() - 1, root_); // the overlay stays last
    root_->setStageRoot(true);
    App::instance().after(0, handler(this, [this] { dispatchEvent(rootCreated); }));
}

void Layer2D::stop()
{
    if (std::erase(stage_.roots_, root_)) root_->setStageRoot(false);
}

bool Layer2D::hidesAllBehind()
{
    sheet_.reset();
    if (stage_.prepare()) sheet_ = stage_.renderer_.collect(*root_, stage_.width(), stage_.height());
    return sheet_ && sheet_->isOpaque;
}

void Layer2D::render()
{
    if (!sheet_) hidesAllBehind();
    if (const auto sheet = std::exchange(sheet_, {})) stage_.renderer_.drawSheet(*sheet);
}

} // namespace rt
