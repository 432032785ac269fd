#pragma shader Foliage wind
#pragma shader Foliage/Cutout wind cutout twosided
#pragma shader Foliage/Baked wind baked
// Leaves: light comes through them, and they never shade themselves to black.
layout(std140) uniform Surface
{
    vec4 _Color;        // = 0.4 0.55 0.25 1
    vec4 _MainTex_ST;   // = 1 1 0 0
    float _Cutoff;      // = 0.5
    float _NightFoliage; // = 1
};
uniform sampler2D _MainTex;

#ifdef FRAGMENT
#ifdef BAKED
in vec2 baked;
#endif

void main()
{
    vec4 base = _Color * tint;
#ifdef HAS_MainTex
    vec4 picture = texture(_MainTex, uv);
    base *= vec4(toLinear(picture.rgb), picture.a);
#endif
#ifdef CUTOUT
    if (base.a < _Cutoff) discard;
#endif
    vec3 n = faceNormal();
    float facing = dot(n, sunDirection.xyz);
#ifdef BAKED
    float sun = baked.x > 0.02 ? baked.x * sunlight() : 0.0;
#else
    float sun = sunlight();
#endif
#ifdef LIT_CORNERS
    vec3 soft = softLight;
#else
    vec3 soft = fill(n);
#endif
    soft += sunColor.rgb * (clamp(facing * 0.7 + 0.3, 0.0, 1.0) * mix(0.25, 1.0, sun));
#ifdef BAKED
    soft += vec3(0.55, 0.43, 0.28) * (baked.y * night.x);
#endif
#ifdef LAMPS
    vec3 bright = vec3(0.0);
    addLamps(n, normalize(eye.xyz - place), 1.0, soft, bright);
#endif
    result = lit(base.rgb * soft * _NightFoliage, 1.0);
}
#endif
