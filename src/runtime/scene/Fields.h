// Plain fields in a class table: describe<Lamp>("Lamp").property("color", &Lamp::color, write<&Lamp::color>).
#pragma once

namespace rt::scene {

namespace detail {
template <auto field>
struct Field;
template <class Class, class T, T Class::* field>
struct Field<field>
{
    static void write(Class& object, const T& value) { object.*field = value; }
};
} // namespace detail

template <auto field>
constexpr auto write = &detail::Field<field>::write;

} // namespace rt::scene
