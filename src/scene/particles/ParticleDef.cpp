/*
 * Reads the XML text of an effect into a ParticleDef and writes it back. Both ways walk the same
 * tables, which pair an element's name with a pointer to a member, so an element and its field are
 * matched in one place. A fresh ParticleDef supplies the fallbacks for reading and the values to
 * compare with for writing. maxNumParticles is handled apart from the tables, as it is a whole
 * number with limits.
 */
#include "scene/particles/ParticleDef.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <pugixml.hpp>
#include <sstream>

namespace {

constexpr double DEGREE = std::numbers::pi / 180;

// The elements of a file. The unit turns its numbers into ours.
struct NumberRow {
    const char* name;
    double ParticleDef::*field;
};
constexpr NumberRow NUMBERS[] = {
    {"emissionRate", &ParticleDef::emissionRate},
    {"gravityX", &ParticleDef::gravityX},
    {"gravityY", &ParticleDef::gravityY},
    {"drag", &ParticleDef::drag},
    {"fadeIn", &ParticleDef::fadeIn},
    {"hold", &ParticleDef::hold},
};
struct VariedRow {
    const char* name;
    Varied ParticleDef::*field;
    // Reading multiplies by it and writing divides, so 90 in the file becomes about 1.571 for an
    // angle.
    double unit;
};
constexpr VariedRow VARIED[] = {
    {"lifespan", &ParticleDef::lifespan, 1},
    {"emitterX", &ParticleDef::emitterX, 1},
    {"emitterY", &ParticleDef::emitterY, 1},
    {"emitAngle", &ParticleDef::emitAngle, DEGREE},
    {"speed", &ParticleDef::speed, 1},
    {"radialAcceleration", &ParticleDef::radialAcceleration, 1},
    {"tangentialAcceleration", &ParticleDef::tangentialAcceleration, 1},
    {"maxRadius", &ParticleDef::maxRadius, 1},
    {"minRadius", &ParticleDef::minRadius, 1},
    {"rotatePerSecond", &ParticleDef::rotatePerSecond, DEGREE},
    {"startSize", &ParticleDef::startSize, 1},
    {"endSize", &ParticleDef::endSize, 1},
    {"startRotation", &ParticleDef::startRotation, DEGREE},
    {"endRotation", &ParticleDef::endRotation, DEGREE},
};
struct ColorRow {
    const char* name;
    VariedColor ParticleDef::*field;
};
constexpr ColorRow COLORS[] = {{"startColor", &ParticleDef::startColor}, {"endColor", &ParticleDef::endColor}};
struct SwitchRow {
    const char* name;
    bool ParticleDef::*field;
};
constexpr SwitchRow SWITCHES[] = {{"additive", &ParticleDef::additive}, {"radial", &ParticleDef::radial}};

// A missing attribute gives the fallback, and so does one that reads as infinite or not a number;
// neither gets into a definition.
double number(const pugi::xml_attribute& attribute, double otherwise)
{
    const double value = attribute.as_double(otherwise);
    return std::isfinite(value) ? value : otherwise;
}

// "#AARRGGBB"
ParticleColor color(const pugi::xml_attribute& attribute, const ParticleColor& otherwise)
{
    // Without the attribute this is an empty text, which fails the length check. The view covers a
    // whole C string, so strtoul finds its end.
    const std::string_view text = attribute.as_string();
    if (text.size() != 9 || text[0] != '#')
        return otherwise;
    return ParticleColor::argb(static_cast<std::uint32_t>(std::strtoul(text.data() + 1, nullptr, 16)));
}

std::string colorText(const ParticleColor& color)
{
    // Room for the sign, eight digits and the closing zero.
    std::array<char, 10> text{};
    std::snprintf(text.data(), text.size(), "#%08X", color.argb());
    return text.data();
}

void set(pugi::xml_node& element, const char* name, double value)
{
    // Three decimals hide the small errors that dividing by DEGREE leaves, but finer digits are
    // lost too: 0.12345 is written as 0.123.
    element.append_attribute(name) = std::round(value * 1000) / 1000;
}

} // namespace

ParticleColor ParticleColor::argb(std::uint32_t color)
{
    // Alpha is the highest byte in the number but the last member here. 0x80FF0000 gives red 1,
    // green 0, blue 0 and alpha 128 / 255, about 0.502.
    const auto channel = [&](int shift) { return (color >> shift & 0xFF) / 255.0; };
    return {channel(16), channel(8), channel(0), channel(24)};
}

std::uint32_t ParticleColor::argb() const
{
    // Alpha goes in first, as each pass pushes the earlier channels up by a byte. Adding 0.5
    // rounds to the nearest, so a channel made from a byte gives the same byte back: 128 / 255
    // becomes 128 again.
    std::uint32_t color = 0;
    for (const double channel : {alpha, red, green, blue})
        color = color << 8 | static_cast<std::uint32_t>(std::clamp(channel, 0.0, 1.0) * 255 + 0.5);
    return color;
}

std::optional<ParticleDef> ParticleDef::read(std::string_view xml, std::string* error)
{
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
    // After a failed parse this may be a null node; pugixml allows asking for it, and the check
    // below covers both cases.
    const pugi::xml_node root = document.child("particles");
    if (!result || !root) {
        if (error)
            *error = result ? "there is no element particles" : result.description();
        return std::nullopt;
    }

    ParticleDef def;
    // A missing element is a null node and its attribute a null attribute, so the chain needs no
    // checks and ends in the fallback.
    for (const NumberRow& row : NUMBERS)
        def.*row.field = number(root.child(row.name).attribute("value"), def.*row.field);
    for (const VariedRow& row : VARIED) {
        const pugi::xml_node element = root.child(row.name);
        Varied& field = def.*row.field;
        // The fallback is in our unit, so it is divided first; the multiplication then brings it
        // back.
        field.value = number(element.attribute("value"), field.value / row.unit) * row.unit;
        field.variance = number(element.attribute("variance"), field.variance / row.unit) * row.unit;
    }
    for (const ColorRow& row : COLORS) {
        const pugi::xml_node element = root.child(row.name);
        VariedColor& field = def.*row.field;
        // Two colours in braces assign the whole VariedColor; the operator that takes a single
        // colour would leave the variance as it was.
        field = {color(element.attribute("value"), field.value), color(element.attribute("variance"), field.variance)};
    }
    for (const SwitchRow& row : SWITCHES)
        def.*row.field = root.child(row.name).attribute("value").as_bool(def.*row.field);
    const double most = number(root.child("maxNumParticles").attribute("value"), def.maxNumParticles);
    // Limited while still a double, since converting a number too large for an int is undefined.
    // 12.7 becomes 12, and a negative number 0.
    def.maxNumParticles = static_cast<int>(std::clamp<double>(most, 0, MOST));
    return def;
}

std::string ParticleDef::write() const
{
    const ParticleDef usual;
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("particles");
    const auto add = [&](const char* name) { return root.append_child(name); };

    if (maxNumParticles != usual.maxNumParticles)
        add("maxNumParticles").append_attribute("value") = maxNumParticles;
    // set wants a node it can change, not a temporary, hence the named element.
    for (const NumberRow& row : NUMBERS)
        if (pugi::xml_node element; this->*row.field != usual.*row.field)
            set(element = add(row.name), "value", this->*row.field);
    for (const SwitchRow& row : SWITCHES)
        if (this->*row.field != usual.*row.field)
            add(row.name).append_attribute("value") = this->*row.field;
    for (const VariedRow& row : VARIED) {
        const Varied &now = this->*row.field, &before = usual.*row.field;
        // A change of either one writes the value; the variance follows only when it isn't 0.
        if (now.value == before.value && now.variance == before.variance)
            continue;
        pugi::xml_node element = add(row.name);
        set(element, "value", now.value / row.unit);
        // Can be left out at 0, because the usual variance of each varied field is 0 and reading
        // falls back to that.
        if (now.variance != 0)
            set(element, "variance", now.variance / row.unit);
    }
    // Colours aren't compared with the usual ones: both elements are always written.
    for (const ColorRow& row : COLORS) {
        const VariedColor& now = this->*row.field;
        pugi::xml_node element = add(row.name);
        element.append_attribute("value") = colorText(now.value).c_str();
        // Compared as bytes, as it would be written: a variance of 0.001 in a channel rounds to 0
        // and counts as none.
        if (now.variance.argb() != 0)
            element.append_attribute("variance") = colorText(now.variance).c_str();
    }
    std::ostringstream text;
    document.save(text, "    ", pugi::format_default | pugi::format_no_declaration);
    return text.str();
}
