#pragma shader Brenk/CarShaders/CarPaint
#pragma shader Custom/DiskDecals disk
// Metal under colour under clear lacquer. The base colour and its flakes answer to light softly,
// the lacquer mirrors sky and surroundings, most of all at the edges.
layout(std140) uniform Surface
{
    vec4 _Color;            // = 1 1 1 1
    vec4 _ShiftColor;       // = 1 1 1 0    colour seen at a flat angle; alpha says how much
    vec4 _MainTex_ST;       // = 1 1 0 0
    float _Metallic;        // = 0.35       how much of the base shines like metal
    float _Smoothness;      // = 0.94       1 is a mirror, 0.4 matt
    float _ClearCoat;       // = 1          0 leaves the lacquer away
    float _Grain;           // = 0          how much its grain stands out
    float _GrainSize;       // = 1          metres that the grain's picture covers
    float _Glitter;         // = 0          how many of its grains flash; 0 is cloth, which stays as large from afar
};
uniform sampler2D _MainTex;
uniform sampler2D _MetallicGlossMap;    // red: metal, alpha: smoothness, both as factors
uniform sampler2D _PaintableMaskTex;    // red: where paint lies; elsewhere trim without lacquer and grain
uniform sampler2D _GrainMap;            // red: how bright a grain lies, green: the angle at which it flashes, or 1 for threads that run along

#ifdef FRAGMENT
#ifdef HAS_GrainMap
in vec3 spot;
in vec3 side;

// Flakes are never smaller than what one can see: from farther off, larger ones take their place.
vec2 grainAt()
{
    const float Pixels = 128.0;
    vec3 turn = abs(side);
    vec2 cloth = (turn.y > max(turn.x, turn.z) ? spot.xz : turn.x > turn.z ? spot.zy : spot.xy) / _GrainSize;
    float fine = log2(max(length(dFdx(spot)), length(dFdy(spot))) / _GrainSize * Pixels);
    float far = _Glitter > 0.0 ? max(fine + 0.4, 0.0) : 0.0;
    float whole = floor(far);
    cloth *= exp2(-whole);
    float level = max(fine - whole - 1.0, 0.0);
    return mix(textureLod(_GrainMap, cloth, level).rg, textureLod(_GrainMap, cloth * 0.5, level).rg, far - whole);
}
#endif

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
    // Softer than glass: a car is read by the light along its edges.
    float fresnel = edge2 * edge;

    if (_ShiftColor.a > 0.0)
    {
        // What has that colour already shifts to its neighbour.
        float alike = smoothstep(0.96, 0.99, dot(normalize(base + 0.001), normalize(_ShiftColor.rgb)));
        base = mix(base, mix(_ShiftColor.rgb, _ShiftColor.grb, alike), _ShiftColor.a * edge2 * paint);
    }
    float sun = sunlight();
    float down = max(dot(n, sunDirection.xyz), 0.0) * sun;
    vec3 mirror = reflect(-view, n);

    // Light that reaches the colour. Below the waist a car stands in its own way.
    vec3 soft = fill(n) * (1.35 + 0.7 * n.y);
    // Under a blue sky yellow would be mud in the shade. Only full night has a colour that all cars are to show.
    soft = mix(vec3(dot(soft, vec3(0.33, 0.66, 0.11))), soft, 0.4 + 0.5 * smoothstep(0.8, 1.0, night.x));
    soft += sunColor.rgb * down;
    // Windows, signs and far lamps light a car by night from all sides.
    soft += vec3(0.13, 0.115, 0.1) * (night.x * (0.8 + 0.2 * n.y));
    vec3 bright = vec3(0.0);
#ifdef LAMPS
    addLamps(n, view, 1.0 - smoothness, soft, bright);
#endif
    // The metal under the colour gathers light around the mirror direction in a wide, soft glow.
    float nh = max(dot(n, normalize(sunDirection.xyz + view)), 0.0);
    float nh2 = nh * nh, nh8 = nh2 * nh2 * nh2 * nh2;
    vec3 glow = sunColor.rgb * (down * nh8 * 1.5);
#if DETAIL > 0
    glow += mirrored(mirror, 0.6, 0.0);
#else
    glow += fill(mirror);
#endif
    // Colour under lacquer is deepest where one looks along it.
    float depth = mix(0.6 + 0.4 * facing, 1.0, 0.25 * (1.0 - paint));
    vec3 light = depth * (soft * (0.8 - metal * 0.4) + metal * glow);
    // Metal lies flat under the lacquer: bright where it mirrors the sky, dark where it mirrors the ground, and silver in a broad band over the horizon.
    float leaf = mix(1.0, 0.17 + 1.35 * smoothstep(-0.52, 0.5, mirror.y), metal * paint);
    float glint = 0.57 * metal * metal * paint * smoothstep(0.02, 0.34, mirror.y) * (1.0 - smoothstep(0.5, 0.95, mirror.y));
    float thread = 1.0, dim = 1.0;
    // A smooth lacquer is read by what it mirrors crisply, whatever lies under it: a dark skyline, and a line of light that on white is one of shade.
    float pale = min(base.r, min(base.g, base.b));
    float crisp = smoothstep(0.5, 0.9, smoothness) * _ClearCoat * paint * (1.0 - 0.8 * metal);
    float line = crisp * smoothstep(0.4, 0.42, mirror.y) * (1.0 - smoothstep(0.47, 0.5, mirror.y));
    glint += 0.55 * line * (1.0 - pale);
    dim -= (0.15 + 0.13 * pale) * crisp * smoothstep(-0.2, -0.02, mirror.y) * (1.0 - smoothstep(0.04, 0.09, mirror.y)) + 0.24 * pale * line;
    vec3 spark = vec3(1.0);
#ifdef HAS_GrainMap
    vec2 grain = grainAt();
    if (_Glitter > 0.0)
    {
        // Each flake lies a little askew and flashes at its own angle, in a colour of its own.
        float flash = _Glitter * paint * smoothstep(0.86, 1.0, cos(6.283 * (grain.g + dot(mirror, vec3(1.0, 1.7, 1.3)))));
        spark = mix(spark, 0.7 + 0.5 * cos(6.283 * (grain.r * 2.0 + vec3(0.0, 0.33, 0.67))), flash);
        glint = mix(glint, 1.0, flash);
        dim -= _Grain * paint * (1.0 - grain.r);
    }
    else
    {
        // Threads shine across their way: round a body, those that run one way light up where the others go dark.
        float along = mix(0.3, 0.95, smoothstep(0.0, 0.7, abs(mirror.x)));
        float weave = grain.r * mix(1.15 - along, along, grain.g);
        // White would be a tablecloth if it were as rich in contrast as black, which is read by its sheen alone.
        dim *= 1.0 - 0.26 * pale * paint - _Grain * paint * (1.0 - weave) * mix(1.0, 0.5, pale);
        glint += 0.11 * _Grain * paint * weave * weave * (1.0 - pale);
        thread += _Grain * paint * (weave * 1.4 - 0.8);
    }
#endif

    // The lacquer. A car's shoulder parts what it mirrors: above lies the sky, brightest over the horizon, below the ground in the car's own shade.
    float coat = (0.18 + 0.77 * fresnel) * _ClearCoat * thread * mix(0.4, 1.0, paint);
    float roughness = 1.0 - smoothness;
#if DETAIL > 1
    const float skyline = 0.0, street = 0.7;
#else
    // Simple pictures mirror the sky alone, and houses and trees hide its lowest part.
    const float skyline = 0.13, street = 1.0;
#endif
    float low = clamp(1.0 - 2.6 * (mirror.y - skyline), 0.0, 1.0);
    float above = smoothstep(skyline - 0.02, skyline + 0.02 + roughness, mirror.y) * (0.4 + 1.3 * low * low);
    float open = max(above, 0.4 * smoothstep(-0.6, -0.05, mirror.y));
    // A street full of windows and signs, drawn sharply onto a bent door, is a row of stripes: only the skyline stays crisp.
    vec3 seen = mirrored(mirror, roughness + 0.4, edge2);
    vec3 reflected = seen * (0.22 + open);
    // By night the street's lamps stand where the sky is dark, and dark cars are read by them alone.
    reflected += vec3(0.2, 0.165, 0.12) * (street * night.x * open);
    // The sky is drawn brighter than it shines beside things in the sun, and must not drown the paint in blue.
    float glare = dot(reflected, vec3(0.3, 0.6, 0.1));
    float dimmed = 1.0 / (1.0 + glare * 0.3);
    reflected = mix(vec3(glare), reflected, 0.5) * dimmed;
    coat *= 1.0 - roughness * 0.7;

    // The display's curve would turn orange into yellow in strong light, and green into blue under a blue sky. So a paint is what a white car shows there,
    // seen through the colour that was picked. What the lacquer mirrors takes that colour too, except along the edges: all over, a white sky is milk.
    float most = max(base.r, max(base.g, base.b)) + 0.0005;
    vec3 picked = (base + 0.0005) / most;
    float own = (1.0 - min(picked.r, min(picked.g, picked.b))) * (1.0 - 0.8 * edge2 * edge2);
    // As people pick it: close to the power of 1 / 2.2, and quicker.
    picked = sqrt(picked);
    picked = mix(sqrt(picked), picked, 0.86);
    vec3 white = toDisplay(light);
    float strength = most * leaf * max(light.r, max(light.g, light.b)) * (1.0 - coat) + glare * dimmed * (coat * own);
    float whitest = max(white.r, max(white.g, white.b));
    vec3 shade = picked * white * (dim * toDisplay(vec3(strength)).r / max(whitest, 0.001));
    vec3 color = toLight(mix(shade, whitest * spark * mix(vec3(1.0), picked, 0.2 * metal), glint));
    color += reflected * (coat * (1.0 - own));
#if DETAIL > 1
    // By night signs and lit windows keep their colour in the lacquer, also where one looks straight at it: they pass over the tail.
    // In an evening sky they would drown the paint, and a lit floor in bright colours would repaint the bumper.
    color += min(seen, 2.0) * (0.3 * smoothstep(-0.3, 0.0, mirror.y) * smoothstep(0.6, 1.0, night.x) * _ClearCoat * paint * (1.0 - roughness));
#endif
    // Lacquer shines white, but is no lamp.
    color += min((sunColor.rgb * (down * highlight(n, view, sunDirection.xyz, steady(n, max(roughness, 0.07)))) + bright) * 0.05, 1.6) * _ClearCoat;
    result = lit(color, 1.0);
}
#endif
