#pragma shader Neon baked
#pragma shader Neon/Mirrored add baked mirrored decal
// Signs that shine in the colour of their corners, and what wet streets show of them. The mesh of such an image hangs upside down below the
// ground and is drawn where each line of sight to it crosses the ground.
layout(std140) uniform Surface
{
    vec4 _Color;       // = 1 1 1 1
    vec4 _MainTex_ST;  // = 1 1 0 0
    float _Glow;       // = 1.6
    float _ByDay;      // = 0.3    share of the glow that is left under the sun
    float _Street;     // = 30     metres from a wall to the other side of its street
};
uniform sampler2D _MainTex;
uniform sampler2D _PoolTex;    // how much water stands on the road

#ifdef FRAGMENT
void main()
{
    float on = _Glow * mix(_ByDay, 1.0, night.x);
#ifdef MIRRORED
    vec3 way = place - eye.xyz;
    vec2 spot = eye.xz + way.xz * ((tint.a * 12.75 - eye.y) / way.y);
    // Other houses stand between a wall and whatever lies beyond its street.
    float before = dot(spot - place.xz, normal.xz);
    on *= smoothstep(-1.0, 0.0, before) * (1.0 - smoothstep(_Street - 5.0, _Street, before));
    float steep = -way.y * inversesqrt(dot(way, way)), low = 1.0 - min(steep, 1.0);
    on *= (0.12 + 0.88 * low * low * low) * (0.07 + 1.25 * smoothstep(0.2, 0.62, texture(_PoolTex, spot * 0.043).r));
    // Water is never still: it blurs what it shows.
    vec3 light = toLinear(texture(_MainTex, uv, 2.5).rgb) * tint.rgb * _Color.rgb * (on * clearness(air.w));
#ifdef HDR
    result = vec4(light, 1.0);
#else
    result = vec4(toDisplay(light) * 0.85, 1.0);
#endif
#else
    vec3 base = toLinear(texture(_MainTex, uv).rgb) * tint.rgb * _Color.rgb;
    vec3 light = shine(Surface3(base * 0.7, faceNormal(), 0.0, 0.8, 1.0), normalize(eye.xyz - place), 0.4) + base * on;
    result = lit(light, 1.0);
#endif
}
#endif
