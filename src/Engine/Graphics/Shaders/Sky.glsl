// Paints one side of the sky's cubes: one holds amounts of light, the other what the display shows of them.
in vec2 uv;
layout(location = 0) out vec4 result;
layout(location = 1) out vec4 display;
uniform int face;
// Colours as they appear on the display, except the sun's.
uniform vec4 top, horizon, ground, glow, sun, sunColor;
uniform float clouds;

vec3 direction()
{
    vec2 p = uv * 2.0 - 1.0;
    if (face == 0) return vec3(1.0, -p.y, -p.x);
    if (face == 1) return vec3(-1.0, -p.y, p.x);
    if (face == 2) return vec3(p.x, 1.0, p.y);
    if (face == 3) return vec3(p.x, -1.0, -p.y);
    if (face == 4) return vec3(p.x, -p.y, 1.0);
    return vec3(-p.x, -p.y, -1.0);
}

float hash(vec2 p)
{
    p = fract(p * vec2(123.34, 456.21));
    p += dot(p, p + 45.32);
    return fract(p.x * p.y);
}

float noise(vec2 p)
{
    vec2 i = floor(p), f = fract(p);
    f = f * f * f * (f * (f * 6.0 - 15.0) + 10.0);
    return mix(mix(hash(i), hash(i + vec2(1, 0)), f.x), mix(hash(i + vec2(0, 1)), hash(i + vec2(1, 1)), f.x), f.y);
}

// CloudCover.cs works out the same clouds, to hide the stars behind them: change both together.
float cloud(vec2 p)
{
    float sum = 0.0, part = 0.5;
    for (int i = 0; i < 6; i++)
    {
        sum += part * noise(p);
        p = mat2(1.6, 1.2, -1.2, 1.6) * p + 3.1;
        part *= 0.5;
    }
    return sum;
}

void main()
{
    vec3 way = normalize(direction());
    float height = way.y;
    float near = max(dot(way, sun.xyz), 0.0);
    // Mixed as colours on the display, or every way from yellow to blue would lead through pink.
    float low = exp(-max(height, 0.0) * 3.4);
    vec3 color = mix(top.rgb, horizon.rgb, low);
    // Light gathers in the low air around the sun.
    float around = near * near * near;
    color = toLight(mix(color, glow.rgb, clamp(around * around * (0.15 + 0.75 * low), 0.0, 1.0)));
    color += sunColor.rgb * (pow(near, 90.0) * 0.12 + pow(near, 900.0) * 0.4);

    if (height > 0.02 && clouds > 0.0)
    {
        vec2 p = way.xz / (height + 0.12) * 1.1;
        float thick = cloud(p);
        float cover = smoothstep(0.72 - clouds * 0.42, 0.95 - clouds * 0.3, thick);
        // Lit from the sun's side: compare with the thickness a little closer to it.
        float lit = clamp(0.55 + (thick - cloud(p + normalize(sun.xz + 1e-4) * 0.12)) * 3.0, 0.0, 1.0);
        vec3 shade = toLight(mix(top.rgb, horizon.rgb, 0.5) * 0.95);
        vec3 bright = toLight(horizon.rgb) * 0.7 + sunColor.rgb * (0.1 + 0.2 * pow(near, 4.0));
        color = mix(color, mix(shade, bright, lit), cover * 0.85 * smoothstep(0.02, 0.22, height));
    }
    color = mix(color, toLight(ground.rgb), smoothstep(0.0, -0.06, height));
    result = vec4(color, 1.0);
    display = vec4(toDisplay(color), 1.0);
}
