// What the surfaces share: sun and its shadow, light from sky and ground, lamps, reflections, haze.
in vec2 uv;
in vec3 place;
centroid in vec3 normal;
centroid in vec4 tint;
centroid in vec4 air;     // w: how far away the camera is
out vec4 result;

#if defined(CLOTH) && !defined(SHEEN)
// Threads scatter what falls on them: a glint on a fold would be plastic.
#undef GLOSSY
#endif
#if defined(INTERIOR) && DETAIL == 0
// What surrounds the driver fills half of his picture, and hardly shines.
#undef GLOSSY
#endif

uniform sampler2DShadow sunShadow;
uniform samplerCube surroundings;

vec3 toLinear(vec3 c)
{
    return c * (c * (c * 0.305306 + 0.682171) + 0.012523);
}

vec3 faceNormal()
{
#ifdef TWOSIDED
    return normalize(gl_FrontFacing ? normal : -normal);
#else
    return normalize(normal);
#endif
}

#ifdef SHADOWS
#if SHADOWS > 2
in vec3 underSun;
#else
in vec4 underSun;     // places in the first and the second tile
in vec3 sunReach;     // x: depth, y: above 0 beyond the first tile, z: from 0 to 1 where all shadows end
#endif

float sunlight()
{
#if SHADOWS > 2
    float sunDepth = underSun.z, end = air.w * shadowLook.z - 7.0;
    vec4 tile = air.w > shadowReach.x ? cascades[1] : cascades[0];
    if (air.w > shadowReach.y) tile = cascades[2];
#if SHADOWS > 3
    if (air.w > shadowReach.z) tile = cascades[3];
#endif
    vec2 spot = underSun.xy * tile.xy + tile.zw;
#else
    float sunDepth = sunReach.x, end = sunReach.z;
    vec2 spot = sunReach.y > 0.0 ? underSun.zw : underSun.xy;
#endif
#if DETAIL > 1
    float light = 0.0;
    for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
            light += float((2 - abs(x)) * (2 - abs(y))) * textureLod(sunShadow, vec3(spot + vec2(x, y) * 2.2 * shadowMap.zw, sunDepth), 0.0);
    light /= 16.0;
#elif DETAIL == 0 || defined(SMOKE)
    // The loop below would cost every pixel, not only those along edges.
    float light = textureLod(sunShadow, vec3(spot, sunDepth), 0.0);
#else
    // One look decides where there is all or no light. Only along edges four more, one at each corner of the texel, join nine into a smooth curve.
    // A processor runs through a loop for every pixel at least once, whatever its condition says: so the first look is part of it.
    vec2 off = fract(spot * shadowMap.xy), corner = vec2(0.0), shift = vec2(0.0);
    float light, sum = 0.0, weight = 0.0, more = 0.0;
    do
    {
        light = textureLod(sunShadow, vec3(spot + shift, sunDepth), 0.0);
        sum += weight * light;
        more = weight > 0.0 ? more - 1.0 : abs(light - 0.5) < 0.5 ? 4.0 : 0.0;
        corner = vec2(1.0 - corner.y, corner.x);
        vec2 way = corner - off, near = 1.0 - abs(way);
        weight = near.x * near.y + 1e-6;
        shift = way * shadowMap.zw;
    }
    while (more > 0.0);
    light = sum > 0.0 ? clamp(sum * 1.3333 - 0.1667, 0.0, 1.0) : light;
#endif
    // Shadows end softly where the last cascade does.
    return mix(light, 1.0, clamp(end, 0.0, 1.0));
}
#else
float sunlight() { return 1.0; }
#endif

#ifdef LIT_CORNERS
in vec3 softLight;
in vec3 directLight;
#endif

vec3 fill(vec3 n)
{
    return mix(groundFill.rgb, skyFill.rgb, n.y * 0.5 + 0.5) + sideFill.rgb * dot(n, sunDirection.xyz);
}

// The bright spot of a light on a rough or smooth surface.
float highlight(vec3 n, vec3 view, vec3 light, float roughness)
{
    vec3 h = normalize(light + view);
    float nh = max(dot(n, h), 0.0), lh = max(dot(light, h), 0.1);
    float a = roughness * roughness;
    a *= a;
    float d = nh * nh * (a - 1.0) + 1.00001;
    return min(a / (d * d * lh * lh * (roughness * 4.0 + 2.0)), 60.0);
}

// Where a surface bends within a pixel, its highlight is as wide as the bend: narrower ones would sparkle.
float steady(vec3 n, float roughness)
{
#if DETAIL > 0
    vec3 along = dFdx(n), up = dFdy(n);
    return sqrt(sqrt(roughness * roughness * roughness * roughness + min(dot(along, along) + dot(up, up), 0.2)));
#else
    return roughness;
#endif
}

// The edge (0 to 1) of a round thing squeezes half of the world into a pixel: a coarser picture keeps it from glittering.
vec3 mirrored(vec3 direction, float roughness, float edge)
{
    vec3 seen = textureLod(surroundings, direction, roughness * 6.0 + edge * 2.5).rgb;
#if DETAIL == 0
    if (night.z > 0.0) seen = toLight(seen);
#endif
    return seen * night.y;
}

#if defined(CORNER_LAMPS)
in vec3 lampLight;

void addLamps(vec3 n, vec3 view, float roughness, inout vec3 soft, inout vec3 bright)
{
    soft += lampLight;
}
#elif defined(LAMPS)
uniform int lampCount;
uniform int lampList[8];

void addLamps(vec3 n, vec3 view, float roughness, inout vec3 soft, inout vec3 bright)
{
    for (int i = 0; i < lampCount; i++)
    {
        vec3 way;
        vec3 light = lampOn(lampList[i], place, n, way);
        soft += light;
#ifdef GLOSSY
        bright += light * highlight(n, view, way, max(roughness, 0.12));
#endif
    }
}
#endif

vec3 through(vec3 color)
{
    return mix(air.rgb, color, clearness(air.w));
}

vec4 shown(vec3 light, float alpha)
{
#ifdef HDR
    // Sparks beyond any display would burst the numbers of the picture.
    return vec4(min(light, 24.0), alpha);
#else
    return vec4(toDisplay(light), alpha);
#endif
}

vec4 lit(vec3 color, float alpha)
{
    return shown(through(color), alpha);
}

// A colour that is shown as it was picked, only veiled by the air.
vec4 flatColor(vec4 color)
{
    float clear = clearness(air.w);
#if defined(ADD)
    color.rgb *= clear;
#elif defined(MULTIPLY)
    color.rgb = mix(vec3(1.0), color.rgb, clear * color.a);
#ifdef HDR
    color.rgb *= color.rgb;
#endif
    return color;
#else
    color.rgb = mix(toDisplay(air.rgb), color.rgb, clear);
#endif
#ifdef HDR
    return vec4(toLight(color.rgb), color.a);
#else
    return color;
#endif
}

struct Surface3
{
    vec3 color;      // what it does not swallow
    vec3 normal;
    float metal;
    float roughness;
    float shade;     // how open to the sky it is
};

#ifdef LIT_CORNERS
vec3 shine(Surface3 s, vec3 view, float sun)
{
    return s.color * (softLight * s.shade + directLight * sun);
}
#else
vec3 shine(Surface3 s, vec3 view, float sun)
{
    vec3 soft = fill(s.normal) * s.shade;
    float facing = max(dot(s.normal, sunDirection.xyz), 0.0) * sun;
    vec3 bright = vec3(0.0);
    soft += sunColor.rgb * facing;
#ifdef GLOSSY
    bright = sunColor.rgb * facing * highlight(s.normal, view, sunDirection.xyz, max(s.roughness, 0.08));
#endif
#ifdef LAMPS
    addLamps(s.normal, view, s.roughness, soft, bright);
#endif
#ifdef GLOSSY
    vec3 mirror = mix(vec3(0.04), s.color, s.metal);
    float edge = 1.0 - max(dot(s.normal, view), 0.0);
    edge *= edge;
    edge *= edge;
    vec3 reflected = mirror + max(vec3(1.0 - s.roughness) - mirror, 0.0) * edge;
#if defined(SKIN) || defined(SHEEN)
    // Skin, leather and silk are too rough to show where the sky ends: a horizon on a cheek is a film of water.
    vec3 around = fill(s.normal) * 0.7;
#elif defined(HAIR)
    // Sky on hair would lie there like dust.
    vec3 around = s.color * fill(s.normal) * 3.0;
#elif defined(TRIM)
    // A bumper squeezes the whole street into a few pixels. Chrome is read by one bright line over the horizon, and by the dark below.
    vec3 mirrorWay = reflect(-view, s.normal);
    vec3 around = mirrored(mirrorWay, max(s.roughness, 0.5), edge) * mix(0.45, 1.25, smoothstep(-0.06, 0.06, mirrorWay.y));
#else
    vec3 around = mirrored(reflect(-view, s.normal), s.roughness, edge);
#endif
    return s.color * (1.0 - s.metal) * soft + mirror * bright + reflected * around * s.shade;
#else
    return s.color * soft;
#endif
}
#endif
