#pragma shader Particles/Smoke alpha twosided smoke puff
#pragma shader Particles/Dirt alpha twosided smoke dirt
#pragma shader Particles/Leaf alpha twosided smoke dirt leaf
// Smoke takes the light around it and thins out towards the ground it rose from; clods and stones take the same light. Many puffs lie one behind the other,
// so a pixel is painted dozens of times: all that hardly changes within a puff is worked out at its corners.
layout(std140) uniform Surface
{
    vec4 _Color;        // = 1 1 1 1
};

#if !defined(FRAGMENT) && !defined(DEPTH)
#ifdef LAMPS
uniform int lampCount;
uniform int lampList[8];
#endif

// How much a puff scatters of the light from all around (soft), and of the sun's (direct).
void drift(vec3 world, vec3 sight, inout vec4 color, inout vec4 air, out vec3 soft, out vec3 direct)
{
    // Little is left of the sky's own colour.
    soft = mix(groundFill.rgb, skyFill.rgb, 0.65) + sideFill.rgb * (0.3 * sunDirection.y);
    soft = mix(vec3(dot(soft, vec3(0.3, 0.5, 0.2))), soft, 0.35);
#ifdef LAMPS
    for (int i = 0; i < lampCount; i++)
    {
        int at = lampList[i] * 3;
        vec4 where = lamps[at], lamp = lamps[at + 1], cone = lamps[at + 2];
        vec3 way = where.xyz - world;
        float distance = dot(way, way), reach = max(1.0 - distance * where.w, 0.0);
        float beam = clamp(dot(-way, cone.xyz) * inversesqrt(distance) + lamp.w, 0.0, 1.0);
        soft += lamp.rgb * (reach * reach * beam * beam * 0.3 / (distance + 2.0));
    }
#endif
    // Against the sun it shines.
    float against = max(dot(sight, sunDirection.xyz), 0.0);
    against *= against;
    direct = sunColor.rgb * (0.35 + 0.5 * against * against);

    float clear = clearness(air.w);
    color *= _Color;
    soft *= color.rgb * clear;
    direct *= color.rgb * clear;
    air.rgb *= 1.0 - clear;
#ifdef DIRT
    // Right before the lens a clod would be a blot.
    color.a *= clamp(air.w * 0.7 - 1.4, 0.0, 1.0);
#else
    // What drifts between the eye and the driver's own car must not hide it altogether.
    color.a *= clamp(air.w * 0.5 - 0.4, 0.0, 1.0) * (0.6 + 0.4 * smoothstep(4.0, 10.0, air.w));
#endif
}
#endif

#ifdef FRAGMENT
in vec3 softLight;
in vec3 directLight;
in float above;

// Goes up and down once while x grows by one; a sine would look the same and cost several times as much.
vec2 wave(vec2 x)
{
    x = fract(x) * 2.0 - 1.0;
    return 4.0 * x * (abs(x) - 1.0);
}

void main()
{
    vec2 p = uv * 2.0 - 1.0;
    float alpha = tint.a;
#if defined(LEAF)
    // Pointed at both ends, and bent a little.
    alpha *= smoothstep(0.0, 0.12, 0.4 * (1.0 - p.x * p.x) - abs(p.y + 0.25 * p.x * p.x - 0.1));
#elif defined(DIRT)
    // A clod has an edge, no two sides alike.
    vec2 dents = wave(p * vec2(0.65, 0.53) + vec2(0.21, 0.08));
    alpha *= smoothstep(0.0, 0.25, 0.62 - dot(p, p) + 0.22 * dents.x * dents.y);
#else
    // A ball would be seen as one: wisps bend its rim and thin out parts of it.
    float inside = max(1.0 - dot(p, p), 0.0);
    p += 0.2 * wave(p.yx * 0.91 + vec2(0.11, 0.33)) * inside;
    vec2 wisps = wave(p * vec2(0.84, 0.73) + vec2(0.16, 0.06));
    float ball = max(1.0 - dot(p, p), 0.0);
    alpha *= inside * ball * ball * (0.62 + 0.38 * wisps.x * wisps.y) * clamp(above * 2.2, 0.0, 1.0);
#endif
    if (alpha < 0.004) discard;
    result = shown(softLight + directLight * sunlight() + air.rgb, alpha);
}
#endif
