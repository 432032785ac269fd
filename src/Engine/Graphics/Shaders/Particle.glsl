#pragma shader Particles alpha twosided
#pragma shader Particles/Additive add twosided
#pragma shader Particles/Smoke alpha twosided smoke
#pragma shader Particles/Dirt alpha twosided dirt
// Smoke takes the light around it and thins out towards the ground it rose from, as do clods and stones; sparks and flames bring their own light.
layout(std140) uniform Surface
{
    vec4 _Color;        // = 1 1 1 1 as picked
};
uniform sampler2D _MainTex;

#ifdef FRAGMENT
#ifdef SMOKE
in float above;
#endif

void main()
{
    vec4 color = _Color * tint;
#ifdef HAS_MainTex
    color *= texture(_MainTex, uv);
#else
    vec2 p = uv * 2.0 - 1.0;
#ifdef SMOKE
    // A ball would be seen as one: wisps bend its rim and thin out parts of it.
    float inside = max(1.0 - dot(p, p), 0.0);
    p += 0.2 * sin(p.yx * 5.7 + vec2(0.7, 2.1)) * inside;
    color.a *= inside * (0.62 + 0.38 * sin(p.x * 5.3 + 1.0) * sin(p.y * 4.6 + 0.4)) * clamp(above * 2.2, 0.0, 1.0);
    // What drifts between the eye and the driver's own car must not hide it altogether.
    color.a *= clamp(air.w * 0.5 - 0.4, 0.0, 1.0) * (0.6 + 0.4 * smoothstep(4.0, 10.0, air.w));
#endif
#ifdef DIRT
    // A clod has an edge, no two sides alike. Right before the lens it would be a blot.
    color.a *= smoothstep(0.0, 0.25, 0.62 - dot(p, p) + 0.22 * sin(p.x * 4.1 + 1.3) * sin(p.y * 3.3 + 0.5));
    color.a *= clamp(air.w * 0.7 - 1.4, 0.0, 1.0);
#else
    float ball = max(1.0 - dot(p, p), 0.0);
    color.a *= ball * ball;
#endif
#endif
    if (color.a < 0.004) discard;
#if defined(SMOKE) || defined(DIRT)
    // Light comes from all around, so that little is left of the sky's own colour.
    vec3 around = fill(vec3(0.0, 0.3, 0.0));
    // Against the sun it shines.
    float against = max(dot(normalize(place - eye.xyz), sunDirection.xyz), 0.0);
    against *= against;
    around = mix(vec3(dot(around, vec3(0.3, 0.5, 0.2))), around, 0.35) + sunColor.rgb * ((0.35 + 0.5 * against * against) * sunlight());
#ifdef LAMPS
    addLampsAround(around);
#endif
    result = lit(toLinear(color.rgb) * around, color.a);
#else
    result = flatColor(color);
#endif
}
#endif
