#pragma shader Polished
// A floor that mirrors what stands on it: another camera films the room from below the floor, and the picture lies in it
// at the same place of the screen.
layout(std140) uniform Surface
{
    vec4 _Color;        // = 1 1 1 1
    vec4 _MainTex_ST;   // = 1 1 0 0
    float _Polish;      // = 0.4    how much it mirrors where one looks along it
    float _Blur;        // = 0.01   how far the picture spreads, as a share of the screen's height
};
uniform sampler2D _MainTex;     // alpha: how polished each spot is
uniform sampler2D _MirrorTex;

#ifdef FRAGMENT
void main()
{
    vec3 base = _Color.rgb * tint.rgb;
    float polish = _Polish;
#ifdef HAS_MainTex
    vec4 picture = texture(_MainTex, uv);
    base *= toLinear(picture.rgb);
    polish *= picture.a;
#endif
    vec3 view = normalize(eye.xyz - place);
    vec3 light = shine(Surface3(base, faceNormal(), 0.0, 1.0, 1.0), view, sunlight());
#ifdef HAS_MirrorTex
    float edge = 1.0 - max(view.y, 0.0);
    polish *= 0.16 + 0.84 * edge * edge * edge;
    vec2 at = gl_FragCoord.xy * screen.xy;
    if (screen.z > 0.5) at.y = 1.0 - at.y;
    // Rough ground draws reflections out along the sight more than across it. A few looks at a smaller size of the picture join without steps or grain.
    vec2 along = vec2(_Blur * 0.15, _Blur) * 0.87;
    float size = log2(max(along.y * 0.6 * float(textureSize(_MirrorTex, 0).y), 1.0));
    vec3 seen = textureLod(_MirrorTex, at, size).rgb * 0.4 + (textureLod(_MirrorTex, at + along, size).rgb + textureLod(_MirrorTex, at - along, size).rgb) * 0.3;
#if DETAIL > 0
    vec2 across = vec2(_Blur * 0.4, _Blur * 0.45);
    seen = seen * 0.64 + (textureLod(_MirrorTex, at + across, size).rgb + textureLod(_MirrorTex, at - across, size).rgb) * 0.18;
#endif
    light += toLight(seen) * polish;
#endif
    result = lit(light, 1.0);
}
#endif
