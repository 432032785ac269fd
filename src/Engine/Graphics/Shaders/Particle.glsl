#pragma shader Particles alpha twosided
#pragma shader Particles/Additive add twosided
// Sparks, flames and drops bring their own light.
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
    result = flatColor(color);
}
#endif
