#pragma shader Effects/Shield add shield
#pragma shader Effects/Barrier add twosided barrier
#pragma shader Effects/Ice alpha ice
#pragma shader Effects/Scan add twosided scan
#pragma shader Effects/Glow add
#pragma shader Effects/Energy cutout energy
// Light and ice round a whole thing, brightest at its rim.
layout(std140) uniform Surface
{
    vec4 _Color;        // = 1 1 1 1 as picked
    vec4 _Plane;        // = 0 1 0 0    a plane that sweeps through
    float _Cutout;      // = 1          how much of the ice has grown
    float _Progress;    // = 1          strength
    vec4 _HitPoint;     // = 0 0 0 2    where a barrier was hit, and how many seconds ago
};

#ifdef FRAGMENT
float grain(vec3 p)
{
    return fract(sin(dot(floor(p), vec3(12.9898, 78.233, 37.719))) * 43758.5453);
}

float clouds(vec3 p)
{
    vec3 f = fract(p), s = f * f * (3.0 - 2.0 * f);
    vec3 i = floor(p);
    return mix(
        mix(mix(grain(i), grain(i + vec3(1, 0, 0)), s.x), mix(grain(i + vec3(0, 1, 0)), grain(i + vec3(1, 1, 0)), s.x), s.y),
        mix(mix(grain(i + vec3(0, 0, 1)), grain(i + vec3(1, 0, 1)), s.x), mix(grain(i + vec3(0, 1, 1)), grain(i + vec3(1, 1, 1)), s.x), s.y), s.z);
}

#if defined(SHIELD) || defined(BARRIER)
// Distance to the nearest side of a honeycomb's cell.
float comb(vec2 p)
{
    vec2 r = vec2(1.0, 1.7320508), h = r * 0.5;
    vec2 a = mod(p, r) - h, b = mod(p - h, r) - h;
    vec2 g = abs(dot(a, a) < dot(b, b) ? a : b);
    return 0.5 - max(dot(g, normalize(r)), g.x);
}
#endif

void main()
{
    float facing = abs(dot(normalize(normal), normalize(eye.xyz - place)));
    float rim = pow(1.0 - facing, 2.2);
    vec4 color = _Color * tint;
#if defined(SHIELD)
    float cells = smoothstep(0.07, 0.0, comb(uv * vec2(40.0, 18.0)));
    float wave = pow(0.5 + 0.5 * sin(uv.y * 22.0 - eye.w * 3.0), 12.0);
    color.a *= clamp(rim * 0.9 + cells * (0.1 + 0.5 * wave) + 0.03, 0.0, 1.0) * _Progress;
#elif defined(BARRIER)
    // Hardly there, until a wave runs through it from where it was hit.
    float cells = smoothstep(0.08, 0.0, comb(uv));
    float off = distance(place, _HitPoint.xyz), front = _HitPoint.w * 14.0;
    float wave = smoothstep(3.0, 0.0, abs(off - front)) + 0.6 * smoothstep(front, 0.0, off);
    wave *= clamp(1.0 - _HitPoint.w * 0.8, 0.0, 1.0);
    color.a *= clamp(cells * (0.16 + 0.9 * wave) + 0.02 + 0.22 * wave, 0.0, 1.0) * _Progress;
#elif defined(ICE)
    float veins = clouds(place * 5.0) * 0.6 + clouds(place * 14.0) * 0.4;
    if (veins > _Cutout * 1.05) discard;
    // The border of what has grown glitters.
    float edge = smoothstep(0.09, 0.0, _Cutout * 1.05 - veins) * step(_Cutout, 0.98);
    float cracks = smoothstep(0.045, 0.0, abs(clouds(place * 3.3 + 7.0) - 0.5));
    color.rgb = mix(color.rgb, vec3(1.0), clamp(rim * 0.8 + edge + cracks * 0.7, 0.0, 1.0));
    color.a *= clamp(0.5 + rim * 0.45 + edge + cracks * 0.25, 0.0, 1.0);
#elif defined(SCAN)
    float off = abs(dot(_Plane, vec4(place, 1.0)));
    color.a *= clamp(smoothstep(0.05, 0.0, off) + 0.35 * smoothstep(0.5, 0.0, off) * step(0.5, fract(place.y * 24.0)) + 0.12 * rim, 0.0, 1.0);
#elif defined(ENERGY)
    // A solid thing of light: embers flow over it, and it crumbles while it is weak.
    float flow = clouds(vec3(uv.x, normal.xy) * 4.0 + vec3(0.0, 0.0, eye.w * 2.0) + place * 5.0);
    if (flow > 0.25 + _Progress * 0.9) discard;
    color.rgb = mix(color.rgb * (0.25 + 0.35 * max(normal.y, 0.0)), mix(color.rgb, vec3(1.0, 0.85, 0.55), rim), clamp(rim * 1.2 + flow * flow * 0.8, 0.0, 1.0));
    color.a = 1.0;
#else
    color.a *= clamp(rim + 0.14, 0.0, 1.0) * _Progress;
#endif
    result = flatColor(color);
}
#endif
