/*
 * Plays a particle set on a mesh and turns it into points to draw. setUp() makes one state for
 * each node and drops values made for an earlier set; update() moves the clock; data() fetches the
 * per-particle values when they are first needed. particle() joins the set's moment with the
 * follower's offset, and addPoints() turns, scales and places each visible copy in the mesh's
 * space.
 */
#include "runtime/scene/ParticleAnimator.h"

#include "runtime/scene/Mesh.h"

#include <glm/gtc/matrix_transform.hpp>

namespace rt::scene {

namespace {

// What turns a finished particle: toward its flight, and toward the camera.
struct Facing
{
    glm::dmat3 camera{1}; // right, up and forward of the camera in the mesh's space
    const ParticleBillboardNode* billboard = nullptr;
    bool isHeading = false;

    glm::dmat3 turn(const Vec3& velocity) const
    {
        const bool isFree = billboard && !billboard->axis;
        glm::dmat3 result(1);
        if (isHeading && velocity.length() > 0) {
            auto flight = glm::normalize(velocity.xyz());
            if (isFree) { // in the plane that the camera sees
                // The camera's axes are perpendicular and of length one, so the transpose is the
                // inverse and gives the flight as the camera sees it.
                flight = glm::transpose(camera) * flight;
                const double size = std::hypot(flight.x, flight.y);
                // Depth is dropped and the rest stretched to length one: flight along (3, 4, 12)
                // becomes (0.6, 0.8, 0). A flight straight along the view has no direction left
                // and takes the x axis.
                flight = size > 1e-9 ? glm::dvec3(flight.x / size, flight.y / size, 0) : glm::dvec3(1, 0, 0);
            }
            result = alongFlight(flight);
        }
        // The heading is applied first, within the particle's plane, and then the plane is turned
        // to the camera.
        if (isFree) return camera * result;
        return billboard ? aboutAxis(billboard->axis->xyz()) * result : result;
    }

    // Its own z stays as it is as far as can be, so that flat ones are not seen from behind.
    static glm::dmat3 alongFlight(const glm::dvec3& flight)
    {
        // Takes from the z axis its share along the flight, which leaves a vector at right angles
        // to it. Flight along x gives (0, 0, 1) and so no turn at all.
        glm::dvec3 forward = glm::dvec3(0, 0, 1) - flight * flight.z;
        // Flight along z leaves nothing to normalize, so a direction along x stands in.
        if (glm::length(forward) < 1e-6) forward = {-flight.z, 0, 0};
        forward = glm::normalize(forward);
        return {flight, glm::cross(forward, flight), forward};
    }

    glm::dmat3 aboutAxis(const glm::dvec3& axis) const
    {
        // The particle's y lies on the axis, and its x at right angles to both the axis and the
        // view. The axis goes into the matrix as it is, so it must have length one.
        const auto right = glm::cross(axis, camera[2]);
        // When the camera looks along the axis no side is better than another, and normalizing
        // would divide by zero.
        if (glm::length(right) < 1e-9) return glm::dmat3(1);
        return {glm::normalize(right), axis, glm::cross(glm::normalize(right), axis)};
    }
};

glm::dmat3 spinOf(const ParticleMoment& moment)
{
    // glm::rotate normalizes the axis, so one of length zero would fill the matrix with values
    // that are not numbers.
    if (moment.spin == 0 || moment.spinAxis.length() == 0) return glm::dmat3(1);
    return glm::dmat3(glm::rotate(glm::dmat4(1), glm::radians(moment.spin), moment.spinAxis.xyz()));
}

glm::vec4 four(const std::array<double, 4>& v, double scale = 1)
{
    return {float(v[0] * scale), float(v[1] * scale), float(v[2] * scale), float(v[3] * scale)};
}

} // namespace

const ClassInfo& ParticleAnimator::classInfo()
{
    static const auto info = describe<ParticleAnimator>("ParticleAnimator", Animator::classInfo());
    return info;
}

ParticleAnimator::~ParticleAnimator() = default;

void ParticleAnimator::setUp(const Ref<ParticleAnimationSet>& set)
{
    // A null set becomes an empty one, since the other methods use set_ without checking it.
    set_ = set ? set : make<ParticleAnimationSet>();
    states_.clear();
    follow_ = nullptr;
    for (const auto& node : set_->nodes()) {
        states_.push_back(node->makeState(*this));
        // If several nodes make a follow state, the last one is used.
        if (const auto follow = refCast<ParticleFollowState>(states_.back())) follow_ = follow;
    }
    hasUvCode_ = false;
    time_ = absolute_ = zero_ = 0;
    isHalted_ = false;
    // Attaching the same mesh again replaces its animation data, which holds values made for the
    // former set.
    if (mesh_) attach(mesh_);
}

void ParticleAnimator::attach(Mesh* mesh)
{
    if (mesh_ && !mesh_->subMeshes().empty()) mesh_->subMeshes()[0]->animationData = nullptr;
    mesh_ = mesh;
    if (mesh_ && !mesh_->subMeshes().empty()) mesh_->subMeshes()[0]->animationData = make<ParticleAnimationData>();
}

ParticleAnimationData* ParticleAnimator::data() const
{
    const auto geometry = mesh_ ? refCast<ParticleGeometry>(mesh_->geometry()) : Ref<ParticleGeometry>();
    if (!geometry || geometry->isDisposed() || mesh_->subMeshes().empty()) return nullptr;
    auto& data = mesh_->subMeshes()[0]->animationData;
    if (!data) data = make<ParticleAnimationData>();
    // Values are made on first use and again when the mesh has been given another geometry.
    if (!data->values || data->geometry != geometry.get()) {
        data->values = set_->valuesFor(geometry, mesh_->shareAnimationGeometry);
        data->geometry = geometry.get();
    }
    return data.get();
}

void ParticleAnimator::update(double ms)
{
    if (!std::isfinite(ms)) return;
    // Speed scales only the time since the last update, so changing it does not shift what has
    // already played: at speed 2, going from 100 to 150 adds 100.
    if (!isHalted_) absolute_ += (ms - time_) * playSpeed();
    // Kept up even while halted, so the time of the halt is not made up for afterwards.
    time_ = ms;
    refreshFollowers();
}

void ParticleAnimator::updateDeltaTime(double ms)
{
    // The division cancels the factor in update(): at speed 2, 16 ms move time_ by 8 and absolute_
    // by 16. Speed 0 would divide by zero.
    if (autoUpdate && playSpeed() != 0) update(time_ + ms / playSpeed());
}

void ParticleAnimator::resetTime(double ms)
{
    if (!std::isfinite(ms)) return;
    zero_ = absolute_ + ms;
    isHalted_ = false;
    // Places remembered by the follower belong to the run before the reset.
    if (follow_) follow_->forget();
}

void ParticleAnimator::refreshFollowers()
{
    if (!follow_ || !follow_->followTarget) return;
    auto* own = data();
    if (!own) return;
    // Minus infinity marks data that has had no update yet, so what the follower remembers from
    // other data is dropped.
    if (own->previousUpdateTime == -std::numeric_limits<double>::infinity()) follow_->forget();
    own->previousUpdateTime = seconds();
    // Leads from the parent's space into the mesh's own; cut to 3 by 3, it carries turn and scale
    // but no position.
    const auto toMesh = glm::dmat3(mesh_->transform().inverse().glm());
    for (std::size_t i = 0; i < own->values->times.size(); ++i)
        follow_->update(int(i), set_->moment(*own->values, int(i), seconds()).birth, toMesh);
}

Ref<ParticleState> ParticleAnimator::state(std::string_view name)
{
    const auto& nodes = set_->nodes();
    for (std::size_t i = 0; i < nodes.size() && i < states_.size(); ++i)
        if (nodes[i]->name() == name) return states_[i];
    return {};
}

ParticleMoment ParticleAnimator::particle(int index) const
{
    const auto* own = data();
    if (!own || index < 0 || std::size_t(index) >= own->values->times.size()) return {};
    auto moment = set_->moment(*own->values, index, seconds());
    // Added after the nodes have run, so the offset is not changed by them.
    if (follow_) moment.place += follow_->placeOf(index);
    return moment;
}

// The nodes of the client's own write their code once, in the order of their priority.
void ParticleAnimator::writeUvCode()
{
    hasUvCode_ = true;
    registers_ = {};
    // Sorts a copy, because the set's own order ties nodes to their states and stored values.
    // Nodes of equal priority keep that order.
    auto nodes = set_->nodes();
    std::ranges::stable_sort(nodes, {}, [](auto& node) { return node->priority(); });
    ByteBuffer text;
    for (const auto& node : nodes)
        node->addUvCode(registers_, text);
    uvCode_ = ParticleCode(textIn(text.view()), registers_);
    constants_.resize(std::size_t(registers_.constants()));
}

int ParticleAnimator::addPoints(const Camera& camera, std::vector<ParticlePoint>& points)
{
    if (!data()) return 0;
    // Has to come before setConstants: writing the code hands out the registers and gives
    // constants_ its size.
    if (!hasUvCode_) writeUvCode();
    for (const auto& state : states_)
        state->setConstants(registers_, constants_);

    Facing facing;
    const auto billboard = refCast<ParticleBillboardNode>(set_->node("ParticleBillboard"));
    facing.billboard = billboard.get();
    facing.isHeading = bool(set_->node("ParticleRotateToHeading"));
    glm::dmat3 mesh(mesh_->sceneTransform().glm()), eye(camera.sceneTransform().glm());
    for (int i = 0; i < 3; ++i) {
        // Takes the scale out of the axes so that only the turn is left and the transpose below
        // inverts it. An axis scaled to zero stays as it is.
        if (const double size = glm::length(mesh[i]); size > 0) mesh[i] /= size;
        eye[i] = glm::normalize(eye[i]);
    }
    facing.camera = glm::transpose(mesh) * eye;

    const auto& geometry = static_cast<const ParticleGeometry&>(*mesh_->geometry());
    const auto& shape = geometry.data();
    int seen = 0;
    for (int copy = 0; copy < geometry.copies(); ++copy) {
        const ParticleMoment moment = particle(copy);
        if (!moment.isSeen) continue;
        ++seen;
        // The spin is applied first, in the particle's own axes, and then the turn toward flight
        // and camera.
        const auto turn = facing.turn(moment.velocity) * spinOf(moment);
        // Scaling the columns stretches the shape along its own axes before it is turned.
        const glm::mat3 change(turn[0] * moment.scale.x, turn[1] * moment.scale.y, turn[2] * moment.scale.z);
        const glm::vec3 place(moment.place.xyz());
        const auto factors = four(moment.color.factors), offsets = four(moment.color.offsets, 1.0 / 255);
        for (std::size_t i = 0; i < geometry.pointsEach(); ++i) {
            // Copies lie one after another in the arrays: with 4 points each, point 1 of copy 2 is
            // number 9, its position starting at 27 and its texture coordinates at 18.
            const std::size_t from = std::size_t(copy) * geometry.pointsEach() + i;
            const float* p = &shape.positions[3 * from];
            // Fits the coordinate into the particle's cell: 0.5 in a cell at 0.25 with width 0.25
            // gives 0.375. The nodes' own code runs on the result.
            double u = moment.cell.x + shape.uvs[2 * from] * moment.cell.width;
            double v = moment.cell.y + shape.uvs[2 * from + 1] * moment.cell.height;
            if (!uvCode_.isEmpty()) uvCode_.run(u, v, constants_);
            points.push_back({place + change * glm::vec3(p[0], p[1], p[2]), {float(u), float(v)}, factors, offsets});
        }
    }
    // Counts the visible particles, not the points added.
    return seen;
}

void ParticleAnimator::clear()
{
    Animator::clear();
    // Leaves an empty set and no states, so the animator can be called before it is set up again.
    setUp({});
    autoUpdate = true;
    cacheID = -1;
}

} // namespace rt::scene
