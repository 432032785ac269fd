// How amounts of light become colours on the screen: a film-like curve with the display's encoding in one step,
// and the way back, so that flat colours look the same whether or not the picture is finished by another pass.
uniform float inScene;

vec3 toDisplay(vec3 light)
{
    vec3 x = max(light - 0.004, 0.0);
    return (x * (6.2 * x + 0.5)) / (x * (6.2 * x + 1.7) + 0.06);
}

vec3 toLight(vec3 display)
{
    vec3 y = min(display, 0.985);
    vec3 a = 6.2 * (1.0 - y);
    vec3 b = 0.5 - 1.7 * y;
    return (sqrt(b * b + 0.24 * a * y) - b) / (2.0 * a) + 0.004;
}

// A colour meant as people pick it, for whatever is being drawn into.
vec4 show(vec4 color)
{
    return inScene > 0.5 ? vec4(toLight(color.rgb), color.a) : color;
}
