#pragma shader SkidMarks multiply decal
#pragma shader Shadow multiply decal twosided
// Darkens the ground: the vertex colour's red says how much, the picture where.
layout(std140) uniform Surface
{
    vec4 _Color;        // = 0.1 0.1 0.1 0.8 as picked
    vec4 _MainTex_ST;   // = 1 1 0 0
};
uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main()
{
    float amount = _Color.a * tint.r * tint.a;
#ifdef HAS_MainTex
    amount *= texture(_MainTex, uv).a;
#endif
    result = flatColor(vec4(_Color.rgb, amount));
}
#endif
