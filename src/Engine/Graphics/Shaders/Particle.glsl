#pragma shader Particles alpha twosided
#pragma shader Particles/Additive add twosided
#pragma shader Particles/Smoke alpha twosided smoke
// Smoke takes the light around it; sparks and flames bring their own.
layout(std140) uniform Surface
{
    vec4 _Color;        // = 1 1 1 1 as picked
};
uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main()
{
    vec4 color = _Color * tint;
#ifdef HAS_MainTex
    color *= texture(_MainTex, uv);
#else
    vec2 p = uv * 2.0 - 1.0;
    float ball = max(1.0 - dot(p, p), 0.0);
    color.a *= ball * ball;
#endif
    if (color.a < 0.004) discard;
#ifdef SMOKE
    vec3 light = toLinear(color.rgb) * (fill(vec3(0.0, 0.3, 0.0)) + sunColor.rgb * 0.35);
    result = lit(light, color.a);
#else
    result = flatColor(color);
#endif
}
#endif
