#pragma shader Scenery baked night
#pragma shader Scenery/Neon baked night neon
#pragma shader Scenery/Wet baked night neon wet
#pragma shader Scenery/Hosed baked night wet hosed
#pragma shader Scenery/Massif baked night massif
// What maps are built of: a grain over the colours of the corners. Large shadows and lamplight were worked out beforehand.
// Wet ground is darker, and the more water stands on it, the more of the sky one sees in it.
// On mountains the corners say how much grass or snow lies on the rock, and the picture of the rock where it lies first.
#if defined(HOSED) && DETAIL == 0
// A simple picture leaves such a floor dry.
#undef WET
#endif
layout(std140) uniform Surface
{
    vec4 _Color;           // = 1 1 1 1
    vec4 _EmissionColor;   // = 0 0 0 1
    vec4 _LampColor;       // = 1 0.78 0.5 1
    vec4 _MainTex_ST;      // = 1 1 0 0
    float _Smoothness;     // = 0.15
    float _Patches;        // = 0    strength of the same grain many times larger, against repetition
    float _Sides;          // = 0    metres over which, from east to west, the lamps of one side give way to those of the other
};
uniform sampler2D _MainTex;
uniform sampler2D _EmissionMap;
uniform sampler2D _PoolTex;

// Of light, lamps and air the corners know enough: each pixel adds only the grain and the shadows.
#ifdef LIT_CORNERS
#define SETTLED
#endif

#if defined(SETTLED) && !defined(FRAGMENT)
#ifdef WET
out vec3 skyLight;
#endif

// Turns the kinds of light into what is seen: without the sun (soft), what the sun adds (direct), and the air before it all.
void settle(vec4 color, vec2 baked, float quarter, inout vec3 soft, inout vec3 direct, inout vec4 air)
{
#ifdef MASSIF
    const float underSky = 1.0;
#else
    float underSky = color.a;
#endif
    float open = mix(0.16, 1.0, underSky), clear = clearness(air.w);
    color.rgb *= _Color.rgb * clear;
    soft = color.rgb * (soft * open + mix(_LampColor.rgb, _LampColor.bgr, quarter) * (baked.y * max(night.x, 1.0 - underSky)));
    direct *= color.rgb * (open * baked.x);
    air.rgb *= 1.0 - clear;
#ifdef WET
    skyLight = haze.rgb * (open * clear);
#endif
}
#endif

#ifdef FRAGMENT
#ifndef SETTLED
in vec2 baked;
in float sheen;
in float quarter;
#elif defined(WET)
in vec3 skyLight;
#endif

#ifdef WET
float puddle()
{
    return texture(_PoolTex, place.xz * 0.043).r * max(normal.y, 0.0);
}

// How much of the low sky is seen in ground without reflections of its own.
float mirrors(float pool)
{
    float low = 1.0 - min(abs(eye.y - place.y) / air.w, 1.0);
    low *= low;
    return low * low * (0.12 + 0.6 * pool);
}
#endif

#ifdef HAS_MainTex
vec3 grain()
{
    vec4 picture = texture(_MainTex, uv);
    vec3 own = toLinear(picture.rgb);
#if DETAIL > 0
    own *= mix(1.0, texture(_MainTex, uv * 0.13).g * 1.15, _Patches);
#endif
#ifdef MASSIF
    own = mix(own, vec3(0.68 + 0.18 * picture.a), smoothstep(0.0, 0.3, tint.a * 1.3 - picture.a));
#endif
    return own;
}
#endif

void main()
{
#ifdef SETTLED
    vec3 light = softLight + directLight * sunlight();
#ifdef HAS_MainTex
    light *= grain();
#endif
#ifdef WET
    float pool = puddle();
    light = light * (0.7 - 0.3 * pool) + skyLight * mirrors(pool);
#endif
    light += air.rgb;
#ifdef HAS_EmissionMap
    light += _EmissionColor.rgb * toLinear(texture(_EmissionMap, uv).rgb) * (night.x * clearness(air.w));
#endif
    result = shown(light, 1.0);
#else
    vec3 base = _Color.rgb * tint.rgb;
#ifdef HAS_MainTex
    base *= grain();
#endif
    float roughness = 1.0 - _Smoothness;
#ifdef WET
    float pool = puddle();
    base *= 0.7 - 0.3 * pool;
    roughness = mix(0.5, 0.07, pool);
#endif
    Surface3 s = Surface3(base, faceNormal(), 0.0, roughness, 1.0);
    float sun = baked.x > 0.02 ? baked.x * sunlight() : 0.0;
    vec3 light = shine(s, normalize(eye.xyz - place), sun);
    light += sunColor.rgb * (sheen * sun);
#if defined(WET) && !defined(GLOSSY)
    light += haze.rgb * mirrors(pool);
#endif
    vec3 lamp = mix(_LampColor.rgb, _LampColor.bgr, quarter);
#ifdef MASSIF
    light += base * lamp * (baked.y * night.x);
#else
    // Where the corners are transparent no sky is above, and lamps burn all day.
    light = light * mix(0.16, 1.0, tint.a) + base * lamp * (baked.y * max(night.x, 1.0 - tint.a));
#endif
#ifdef HAS_EmissionMap
    light += _EmissionColor.rgb * toLinear(texture(_EmissionMap, uv).rgb) * night.x;
#endif
    result = lit(light, 1.0);
#endif
}
#endif
