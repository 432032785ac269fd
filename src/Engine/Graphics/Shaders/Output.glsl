// How amounts of light become colours on the screen: a film-like curve with the display's encoding in one step,
// and the way back, so that flat colours look the same whether or not the picture is finished by another pass.
uniform float inScene;

vec3 toDisplay(vec3 light)
{
    light = max(light, 0.0);
    return 1.019 * light / (light + 0.155);
}

// SkyLight.ToLight in C# has the same curve, with a lower limit for the air.
vec3 toLight(vec3 display)
{
    return 0.155 * display / (1.019 - min(display, 0.965));
}

// A colour meant as people pick it, for whatever is being drawn into.
vec4 show(vec4 color)
{
    return inScene > 0.5 ? vec4(toLight(color.rgb), color.a) : color;
}

// A share for each pixel, unlike those of its neighbours: few looks into a picture then leave grain in place of steps.
float scatter()
{
    return fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
}
