#pragma shader Projector/Additive add decal projected
#pragma shader Projector/Multiply multiply decal projected
// A picture thrown onto whatever lies in a projector's box.
layout(std140) uniform Surface
{
    vec4 _Color;        // = 1 1 1 1 as picked
    float _Intensity;   // = 1
    float _AnimationSpeed; // = 0   pictures a second that the gradient runs through
};
uniform sampler2D _ShadowTex;
uniform sampler2D _GradientTex;
uniform sampler2D _MainTex;

#ifdef FRAGMENT
void main()
{
    vec3 at = (projector * vec4(place, 1.0)).xyz;
    if (any(greaterThan(abs(at), vec3(1.0)))) discard;
    vec2 spot = vec2(at.x, -at.y) * 0.5 + 0.5;
    vec4 picture = vec4(1.0);
#if defined(HAS_ShadowTex)
    picture = texture(_ShadowTex, spot);
#elif defined(HAS_MainTex)
    picture = texture(_MainTex, spot);
#endif
    picture *= _Color;
#ifdef HAS_GradientTex
    picture.rgb *= texture(_GradientTex, vec2(spot.y * 0.5 + eye.w * _AnimationSpeed * 0.1, 0.5)).rgb;
#endif
    // Surfaces that turn away from the projector take less, and those behind it none.
    float facing = dot(normalize(normal), -normalize(vec3(projector[0].z, projector[1].z, projector[2].z)));
    picture.a *= clamp(facing * 3.0, 0.0, 1.0) * _Intensity;
#ifdef ADD
    // The colour fades before it becomes light: a tenth of light that outshines the display would still look bright.
    picture = vec4(picture.rgb * picture.a, 1.0);
#endif
    result = flatColor(picture);
}
#endif
