#pragma shader Brenk/CarShaders/CarPaint
#pragma shader Custom/DiskDecals disk
// Metal under colour under clear lacquer. The base colour and its flakes answer to light softly,
// the lacquer mirrors sky and surroundings, most of all at the edges.
layout(std140) uniform Surface
{
    vec4 _Color;            // = 1 1 1 1
    vec4 _ShiftColor;       // = 1 1 1 0    colour seen at a flat angle; alpha says how much
    vec4 _FlakeColor;       // = 1 1 1 1
    vec4 _MainTex_ST;       // = 1 1 0 0
    float _Metallic;        // = 0.35       how much of the base shines like metal
    float _Smoothness;      // = 0.94       1 is a mirror, 0.4 matt
    float _ClearCoat;       // = 1          0 leaves the lacquer away
    float _Flakes;          // = 0.35
    float _FlakeSize;       // = 1
};
uniform sampler2D _MainTex;
uniform sampler2D _MetallicGlossMap;    // red: metal, alpha: smoothness, both as factors
uniform sampler2D _PaintableMaskTex;    // red: where paint lies; elsewhere trim without lacquer and flakes

#ifdef FRAGMENT
float sparkle(vec3 p)
{
    p = fract(p * vec3(0.1031, 0.1030, 0.0973));
    p += dot(p, p.yxz + 33.33);
    return fract((p.x + p.y) * p.z);
}

void main()
{
    vec3 base = _Color.rgb * tint.rgb;
#ifdef HAS_MainTex
    vec4 picture = texture(_MainTex, uv);
    base *= toLinear(picture.rgb);
#endif
    float metal = _Metallic, smoothness = _Smoothness, paint = 1.0;
#ifdef HAS_MetallicGlossMap
    vec4 gloss = texture(_MetallicGlossMap, uv);
    metal *= gloss.r;
    smoothness *= gloss.a;
#endif
#ifdef HAS_PaintableMaskTex
    paint = texture(_PaintableMaskTex, uv).r;
#endif
    vec3 n = faceNormal();
    vec3 view = normalize(eye.xyz - place);
    // Between its corners a coarse surface may turn away from the eye that sees it, and would mirror the ground.
    n = normalize(n + view * max(0.06 - dot(n, view), 0.0));
    float facing = max(dot(n, view), 0.0);
    float edge = 1.0 - facing;
    float edge2 = edge * edge;
    float fresnel = edge2 * edge2 * edge;

    base = mix(base, _ShiftColor.rgb, _ShiftColor.a * edge2 * paint);
    float sun = sunlight();
    float down = max(dot(n, sunDirection.xyz), 0.0) * sun;
    vec3 halfway = normalize(sunDirection.xyz + view);
    float nh = max(dot(n, halfway), 0.0);

    // The metal under the colour gathers light around the mirror direction in a wide, soft glow.
    float nh2 = nh * nh, nh8 = nh2 * nh2 * nh2 * nh2;
    vec3 soft = fill(n) + sunColor.rgb * down;
    vec3 bright = vec3(0.0);
#ifdef LAMPS
    addLamps(n, view, 1.0 - smoothness, soft, bright);
#endif
    vec3 glow = sunColor.rgb * (down * nh8 * 1.3);
#if DETAIL > 1
    // Each flake lies a little askew and flashes at its own angle.
    vec3 cell = floor(place * 900.0 / _FlakeSize);
    float flash = sparkle(cell);
    float close = clamp(1.5 - 0.25 * air.w, 0.0, 1.0);
    glow += _FlakeColor.rgb * (_Flakes * paint * close * smoothstep(0.82, 1.0, flash) * (down * nh2 * 3.0 + 0.15));
#endif
    // Colour under lacquer is deepest where one looks along it.
    float depth = mix(0.45 + 0.65 * facing, 1.0, 0.25 * (1.0 - paint));
    vec3 color = base * depth * (soft * (0.72 - metal * 0.32) + metal * (glow + mirrored(reflect(-view, n), 0.65, 0.0) * 0.5));

    // The lacquer.
    vec3 mirror = reflect(-view, n);
    float coat = (0.065 + 0.935 * fresnel) * _ClearCoat * mix(0.4, 1.0, paint);
    float roughness = 1.0 - smoothness;
    vec3 reflected = mirrored(mirror, roughness, edge2);
    // The sky is drawn brighter than it shines beside things in the sun; in the lacquer it must not drown the paint.
    float glare = dot(reflected, vec3(0.3, 0.6, 0.1));
    reflected = mix(vec3(glare), reflected, 0.6) / (1.0 + glare * 0.8);
    // The ground near a car is darker than the sky's lower half: it lies in the car's own shade.
    reflected *= clamp(mirror.y * 3.0 + 0.9, 0.35, 1.0);
    color = mix(color, reflected, coat * (1.0 - roughness * 0.7));
    color += (sunColor.rgb * (down * highlight(n, view, sunDirection.xyz, max(roughness, 0.07))) + bright) * 0.05 * _ClearCoat;
    result = lit(color, 1.0);
}
#endif
