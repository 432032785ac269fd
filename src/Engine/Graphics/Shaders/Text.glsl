#pragma shader Text alpha twosided
#pragma shader Text/OverAll alpha twosided over
// Letters as distances to their edge: sharp at every size.
layout(std140) uniform Surface
{
    vec4 _Color;            // = 1 1 1 1 as picked
    vec4 _OutlineColor;     // = 0 0 0 0 as picked
    float _Outline;         // = 0      width as a share of the letters' border, 0 to 1
};
uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main()
{
    float distance = texture(_MainTex, uv).a;
    float soft = max(fwidth(distance) * 0.7, 0.001);
    float letter = smoothstep(0.5 - soft, 0.5 + soft, distance);
    vec4 color = _Color * tint;
    color.a *= letter;
    float border = 0.5 - 0.45 * _Outline;
    float around = smoothstep(border - soft, border + soft, distance) * step(0.001, _Outline) * _OutlineColor.a * tint.a;
    float alpha = color.a + around * (1.0 - color.a);
    color.rgb = mix(_OutlineColor.rgb, color.rgb, color.a / max(alpha, 0.001));
    if (alpha < 0.004) discard;
    result = flatColor(vec4(color.rgb, alpha));
}
#endif
