/*
 * Keeps the numbers of members in one byte vector, where each member owns the node that begins at
 * pos_. The schema gives the place and width of a field, and get and set move it byte by byte, the
 * lowest first. Positions stay valid when the store grows; addresses into it do not.
 */
#include "slg/sit/BINMember.h"

namespace game {

namespace {

struct Slot
{
    const char* name;
    std::size_t offset, width;
};
constexpr Slot schema[]{{"state", 0, 1}, {"cell", 1, 2}, {"hp", 3, 4},   {"cmd", 7, 2},  {"frc", 9, 2}, {"iq", 11, 2},
                        {"agi", 13, 2},  {"str", 15, 2}, {"dfs", 17, 2}, {"ats", 19, 2}, {"adf", 21, 2}};
constexpr std::size_t nodeSize = 23;

// Both are made before any singleton that may hold a member, so they outlast it.
std::vector<std::uint8_t> store;
std::vector<std::size_t> freeNodes;

std::size_t takeNode()
{
    // A reused node still holds its last member's numbers; getObject and clone overwrite all 23
    // bytes.
    if (freeNodes.empty()) {
        store.resize(store.size() + nodeSize);
        return store.size() - nodeSize;
    }
    const std::size_t pos = freeNodes.back();
    freeNodes.pop_back();
    return pos;
}

} // namespace

BINMember::BINMember() : pos_(takeNode()) {}
BINMember::~BINMember() { freeNodes.push_back(pos_); }

rt::Ref<BINMember> BINMember::getObject(const rt::Value& record)
{
    const auto member = rt::make<BINMember>();
    for (int field = state; field <= adf; ++field)
        member->set(Field(field), rt::toInt(record[schema[field].name]));
    return member;
}

int BINMember::objCreateNum() { return int(store.size() / nodeSize); }

rt::Ref<BINMember> BINMember::clone() const
{
    const auto copy = rt::make<BINMember>();
    // The addresses are taken only now, because making the copy may have moved the store.
    std::copy_n(&store[pos_], nodeSize, &store[copy->pos_]);
    return copy;
}

int BINMember::get(Field field) const
{
    std::uint32_t bits = 0;
    for (std::size_t i = 0; i < schema[field].width; ++i)
        bits |= std::uint32_t(store[pos_ + schema[field].offset + i]) << 8 * i;
    // Only hp fills all 32 bits: -1 comes back as -1 there, but as 65535 from a field of two
    // bytes.
    return int(bits);
}

void BINMember::set(Field field, int value)
{
    for (std::size_t i = 0; i < schema[field].width; ++i)
        store[pos_ + schema[field].offset + i] = std::uint8_t(std::uint32_t(value) >> 8 * i);
}

int BINMember::getFightPower() const
{
    int power = 0;
    for (int field = cmd; field <= adf; ++field)
        power += get(Field(field));
    return power;
}

} // namespace game
