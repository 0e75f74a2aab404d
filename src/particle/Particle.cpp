/*
 * Places, times and takes down one shown effect. Its file gives a first scale, turn and speed,
 * which later calls multiply or add to. Calls that place it go through placed(), which is the
 * effect itself until its first linked copy arrives and from then on the container that holds them
 * all. With a trail, AddTo moves the effect to the scene's root, and OnEnterFrame carries the
 * trail's target and the other meshes along with the container that was asked for. clear() undoes
 * all this and leaves an empty className_ as the sign of a deleted effect.
 */
#include "particle/Particle.h"

#include "particle/ParticlePlayer.h"
#include "runtime/app/App.h"
#include "runtime/value/Convert.h"
#include "utils/DelayCall.h"

namespace game::particle {

namespace {

using rt::scene::Container;

void takeAway(rt::Ref<Container>& container)
{
    // The reference is emptied before the container is cleared, so whatever that sets off finds
    // none here.
    if (container) std::exchange(container, nullptr)->clear();
}

// Multiplies the scales from the container up to the root: 2 inside a parent of 1.5 gives 3.
Vec3 scaleInScene(const Container& container)
{
    Vec3 all{1, 1, 1};
    for (const Container* each = &container; each; each = each->parent())
        all.set(all.x * each->scaleX(), all.y * each->scaleY(), all.z * each->scaleZ());
    return all;
}

} // namespace

Particle::Particle(std::string className, Meshes meshes, Facts facts)
    : ParticleGroup(std::move(meshes), std::move(facts)),
      className_(std::move(className))
{
    // Comes first, since the scale, turn and speed set below use what it reads.
    readInitialData();
    setScale(initialScale_.x, initialScale_.y, initialScale_.z);
    setRotation(initialRotation_);
    setAnimationSpeed(); // as fast as those that are shown already, or its time would be up before its end

    auto inOrder = particleMeshes();
    if (customParamters()["inverseOrder"].truthy()) std::ranges::reverse(inOrder);
    for (const auto& mesh : inOrder)
        addChild(mesh);
    findFollowMeshes();
    animator()->start();
}

// The call for each frame points at this object and must not outlive it.
Particle::~Particle() { stopFollowing(); }

void Particle::readInitialData()
{
    const rt::Value data = initialData();
    const auto number = [&](const char* key, double otherwise) { return rt::finiteOr(data[key], otherwise); };
    // "scale" stands in for each axis that has no finite value of its own: scale 2 with scaleY 3
    // gives 2, 3, 2.
    const double size = number("scale", 1);
    initialRotation_ = {number("rotationX", 0), number("rotationY", 0), number("rotationZ", 0)};
    initialScale_ = {number("scaleX", size), number("scaleY", size), number("scaleZ", size)};
    initialSpeed_ = number("playSpeed", 1);
}

// --- Place and look

void Particle::AddTo(const rt::Ref<Container>& container)
{
    // The old call has to go first: ChangeContainerForFollow stores a new id over followUpdate_,
    // and the old one could then not be taken back.
    stopFollowing();
    if (!container) return removeFromParent();
    container->addChild(rt::Ref(this));
    ChangeContainerForFollow();
}

void Particle::AddLinkParticle(const rt::Ref<Particle>& link)
{
    // The first link brings a container that takes over the effect's place, and the effect is
    // reset inside it so that nothing counts twice.
    if (!linkContainer_) {
        const auto all = rt::make<Container>();
        all->setPosition(position());
        all->setScale(scaleX(), scaleY(), scaleZ());
        all->yaw(rotationY());
        // Has to happen before the effect moves into the new container, as parent() changes then.
        if (parent()) parent()->addChild(all);
        setScale(1, 1, 1);
        setPosition({});
        setRotation({});
        all->addChild(rt::Ref(this));
        // Set last: while it is empty, the setPosition above still means the effect and not the
        // new container.
        linkContainer_ = all;
    }
    links_.push_back(link);
    linkContainer_->addChild(link);
}

// Node:: is needed because placed() may be this very object, and the override would then call
// itself without end.
void Particle::setPosition(const Vec3& position) { placed().Node::setPosition(position); }

void Particle::scale(double factor)
{
    placed().setScale(factor * initialScale_.x, factor * initialScale_.y, factor * initialScale_.z);
}

// An effect that faces backwards leans the other way, so that it is the mirror image of one that faces forwards.
void Particle::rotation(const Vec3& degrees)
{
    // Only exactly 179 or 180 counts as backwards. A z of 20 with 10 from the file gives -30
    // there, or -10 with a link container, where the file's part keeps its sign.
    const double side = degrees.y == 179 || degrees.y == 180 ? -1 : 1;
    const double lean = side * degrees.z + (linkContainer_ ? 1 : side) * initialRotation_.z;
    placed().setRotation({degrees.x + initialRotation_.x, degrees.y + initialRotation_.y, lean});
}

void Particle::setVisible(bool visible)
{
    // A trail effect without links is hidden through its container at the root.
    Node& shown = !linkContainer_ && groupContainer_ ? *groupContainer_ : placed();
    shown.Node::setVisible(visible);
}

void Particle::setAlpha(double alpha)
{
    for (const auto& link : links_)
        link->setAlpha(alpha);
    ParticleGroup::setAlpha(alpha);
}

void Particle::setCastsShadows(bool casts)
{
    for (const auto& link : links_)
        link->setCastsShadows(casts);
    ParticleGroup::setCastsShadows(casts);
}

// --- Time

void Particle::setAnimationSpeed(double speed) { animator()->setPlaySpeed(speed * initialSpeed_ * nowPlayerSpeed); }

void Particle::startAgainAfter(double ms)
{
    // A start that is still waited for is replaced. The timer calls this method again with 0,
    // which also clears its own spent id.
    auto& app = rt::App::instance();
    app.cancel(std::exchange(startTimer_, 0));
    if (ms == 0) return animator()->start();
    startsAt_ = double(app.now()) + ms;
    startTimer_ = app.after(ms, rt::handler(this, [this] { startAgainAfter(0); }));
}

void Particle::halt()
{
    auto& app = rt::App::instance();
    // A start due at 5000 and halted at 4200 keeps 800 ms. At least 1 is kept, because goOn takes
    // 0 to mean that no start was waited for.
    if (startTimer_) startsIn_ = std::max(startsAt_ - double(app.now()), 1.0);
    app.cancel(std::exchange(startTimer_, 0));
    animator()->stop();
    for (const auto& link : links_)
        link->halt();
}

void Particle::goOn()
{
    if (className_.empty()) return;
    for (const auto& link : links_)
        link->goOn();
    if (startsIn_ > 0) startAgainAfter(std::exchange(startsIn_, 0));
    animator()->resume();
}

// --- Trails

void Particle::findFollowMeshes()
{
    // Meshes that leave a trail share one target; the others are noted with their positions, to be
    // moved by hand. Without any trail that list is dropped, as the effect then hangs in its
    // container as usual.
    for (const auto& mesh : particleMeshes()) {
        const auto state = followStateOf(*mesh);
        if (!state) {
            carried_.push_back({mesh, mesh->position()});
            continue;
        }
        if (!followTarget_) followTarget_ = rt::make<Node>();
        state->followTarget = followTarget_;
        mesh->drawStyle = alwaysInView;
    }
    if (!followTarget_) carried_.clear();
}

void Particle::ChangeContainerForFollow()
{
    if (!followTarget_ || !parent()) return;
    // Kept before the effect moves to groupContainer_, after which parent() is another container.
    Container& requested = *parent();
    requested_ = &requested;

    takeAway(groupContainer_);
    groupContainer_ = rt::make<Container>();
    // At the root the effect no longer inherits the scale of the containers above it, so their
    // product is set here.
    const Vec3 size = scaleInScene(requested);
    groupContainer_->setScale(size.x, size.y, size.z);
    if (requested.scene())
        requested.scene()->addChild(groupContainer_);
    else if (bottomView3D)
        bottomView3D->scene()->addChild(groupContainer_);
    if (!placeholder_) placeholder_ = rt::make<Container>();
    requested.addChild(placeholder_);
    groupContainer_->addChild(rt::Ref(this));

    for (const auto& mesh : particleMeshes()) // all particles take their place anew
        if (!mesh->subMeshes().empty() && mesh->subMeshes()[0]->animationData)
            mesh->subMeshes()[0]->animationData->previousUpdateTime = -std::numeric_limits<double>::infinity();
    followUpdate_ = DelayCall::add(NAME, rt::function(this, &Particle::OnEnterFrame));
    // The first placing does not wait for the next frame.
    OnEnterFrame();
}

void Particle::OnEnterFrame()
{
    static const rt::Key actionAngle{"actionAngle"};
    const auto requested = requested_.lock();
    if (!requested) return;
    auto toWorld = requested->sceneTransform();
    // The owner's angle turns the effect's position about the y axis before the container's own
    // transform applies; a missing angle counts as 0.
    if (const auto owner = targetObj.lock())
        toWorld.prependRotation(rt::finiteOr(owner->get(actionAngle), 0), {0, 1, 0});
    // Goes from the container to the world and back into the effect's own space, where target and
    // meshes lie. With the container at x 10, the effect at x 1 and no scale or turn, the world
    // point is 11 and the result 10.
    const Vec3 point = sceneTransform().inverse().transform(toWorld.transform(position()));
    followTarget_->setPosition(point);
    for (const auto& [mesh, position] : carried_)
        mesh->setPosition(point + position);
}

void Particle::stopFollowing()
{
    if (followUpdate_) DelayCall::dlt(std::exchange(followUpdate_, 0));
}

// --- End

void Particle::clear()
{
    const rt::Ref self(this); // its containers may be its last holders
    auto& player = ParticlePlayer::instance();
    for (const auto& link : std::exchange(links_, {}))
        if (player.GetParticle(link->id) == link) player.DeleteParticle(link->id);
    rt::App::instance().cancel(std::exchange(startTimer_, 0));
    stopFollowing();
    for (auto* container : {&linkContainer_, &placeholder_, &groupContainer_})
        takeAway(*container);
    carried_.clear();
    followTarget_ = nullptr;
    className_.clear();
    targetObj = {};
    ParticleGroup::clear();
    // Let go last, after the group that was built from it has been cleared.
    resource = nullptr;
}

} // namespace game::particle
