#pragma shader Foliage wind
#pragma shader Foliage/Cutout wind cutout twosided
#pragma shader Foliage/Baked wind baked
// Leaves: light comes through them, and they never shade themselves to black.
layout(std140) uniform Surface
{
    vec4 _Color;        // = 0.4 0.55 0.25 1
    vec4 _MainTex_ST;   // = 1 1 0 0
    float _Cutoff;      // = 0.5
};
uniform sampler2D _MainTex;

#ifdef FRAGMENT
#ifdef BAKED
in vec2 baked;
#endif

#if defined(HAS_MainTex) && defined(BAKED)
// A crown is one round skin: its leaves are laid over it from the side on which it faces, and stand out alone along its edge.
void leaves(inout vec3 color, inout vec3 n)
{
    vec3 side = abs(cross(dFdx(place), dFdy(place))); // how the surface lies, whatever the smooth normal says
#if DETAIL > 1
    vec2 spot = side.y > max(side.x, side.z) ? place.xz : side.x > side.z ? place.zy : place.xy;
    float size = min(length(dFdx(place)), length(dFdy(place))) * 256.0;
    vec3 leaf = textureLod(_MainTex, spot * 0.5, log2(max(size, 1.0))).rgb;
    if (leaf.r + 2.4 * dot(n, normalize(eye.xyz - place)) < 0.85) discard;
    n = normalize(n + 1.1 * vec3(leaf.g - 0.5, leaf.r - 0.5, leaf.b - 0.5));
    color *= 0.35 + leaf.r;
#else
    color *= 0.35 + textureLod(_MainTex, (side.x > side.z ? place.zy : place.xy) * 0.4, log2(max(air.w * 0.3, 1.0))).r;
#endif
}
#endif

void main()
{
    vec4 base = _Color * tint;
#if defined(HAS_MainTex) && !defined(BAKED)
    vec4 picture = texture(_MainTex, uv);
    base *= vec4(toLinear(picture.rgb), picture.a);
#endif
#ifdef CUTOUT
    if (base.a < _Cutoff) discard;
#endif
    vec3 n = faceNormal();
#if defined(HAS_MainTex) && defined(BAKED)
    if (uv.x > 0.5) leaves(base.rgb, n);
    else if (uv.x < -0.5) base.rgb *= 0.35; // the inside of a crown lies in its own shade
#endif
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
    result = lit(base.rgb * soft, 1.0);
}
#endif
