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
    float _Grain;           // = 0          how much its threads stand out
    float _GrainSize;       // = 1          metres that the grain's picture covers
    float _Glitter;         // = 0          how much its flakes flash; 0 is cloth
};
uniform sampler2D _MainTex;
uniform sampler2D _MetallicGlossMap;    // red: metal, alpha: smoothness, both as factors
uniform sampler2D _PaintableMaskTex;    // red: where paint lies; elsewhere trim without lacquer and grain
uniform sampler2D _GrainMap;            // red: how bright a thread lies, green: 1 where it runs along; or where in its square a flake lies, and in blue the angle at which it flashes

#ifdef FRAGMENT
#ifdef HAS_GrainMap
in vec3 spot;
in vec3 side;

// What lies flat on the thing: a place, or a step from one pixel to the next.
vec2 laid(vec3 way)
{
    vec3 turn = abs(side);
    return turn.y > max(turn.x, turn.z) ? way.xz : turn.x > turn.z ? way.zy : way.xy;
}

// One flake lies in each square of a grid. It is a point that shines: as round and as large on the screen wherever it lies.
float flake(vec2 at, vec2 right, vec2 up, int level, float angle)
{
    // 128 pixels is the side of the grain's picture, here and below: PaintAssets.GrainSide in C#.
    float square = _GrainSize / 128.0 * exp2(float(level));
    vec2 home = floor(at / square);
    vec3 own = texelFetch(_GrainMap, (ivec2(home) + level * 37) & 127, 0).rgb;
    vec2 off = at - (home + 0.25 + 0.5 * own.rg) * square;
    vec2 pixels = vec2(off.x * up.y - off.y * up.x, off.y * right.x - off.x * right.y);
    float area = right.x * up.y - right.y * up.x;
    // It flashes at its own angle, and is dark at others.
    float turn = cos(6.283 * (own.b + angle)), bright = fract(own.b * 7.0);
    return exp2(-1.1 * dot(pixels, pixels) / max(area * area, 1e-24)) * (turn > 0.0 ? (0.35 + 0.65 * bright * bright) * smoothstep(0.3, 0.9, turn) : 0.22 * turn);
}

// From farther off a grid of larger squares takes over, so that flakes never melt into noise.
float flakes(float angle)
{
    const float Apart = 3.6;
    vec2 at = laid(spot), right = laid(dFdx(spot)), up = laid(dFdy(spot));
    float far = max(log2(max(length(right), length(up)) * Apart * 128.0 / _GrainSize), 0.0);
    int level = int(far);
    return mix(flake(at, right, up, level, angle), flake(at, right, up, level + 1, angle), far - float(level));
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
    // Thinner than a pixel it would be a row of dots.
    float line = crisp * smoothstep(0.4, 0.42, mirror.y) * (1.0 - smoothstep(0.47, 0.5, mirror.y)) * (1.0 - smoothstep(0.03, 0.09, fwidth(mirror.y)));
    glint += 0.55 * line * (1.0 - pale);
    dim -= (0.15 + 0.13 * pale) * crisp * smoothstep(-0.2, -0.02, mirror.y) * (1.0 - smoothstep(0.04, 0.09, mirror.y)) + 0.24 * pale * line;
    float spark = 0.0;
#ifdef HAS_GrainMap
    if (_Glitter > 0.0)
    {
        float flash = flakes(dot(mirror, vec3(1.0, 1.7, 1.3))) * _Glitter * paint;
        spark = max(flash, 0.0);
        dim += min(flash, 0.0);
    }
    else
    {
        // Threads shine across their way: round a body, those that run one way light up where the others go dark.
        float along = mix(0.3, 0.95, smoothstep(0.0, 0.7, abs(mirror.x)));
        float level = log2(max(length(dFdx(spot)), length(dFdy(spot))) / _GrainSize * 128.0) - 1.0;
        vec2 grain = textureLod(_GrainMap, laid(spot) / _GrainSize, level).rg;
        float weave = grain.r * mix(1.15 - along, along, grain.g);
        // With as much contrast as on black, which shows the threads by their sheen alone, they would make white look like a tablecloth.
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
    vec4 hue = vec4((base + 0.0005) / most, most);
    float own = (1.0 - min(hue.r, min(hue.g, hue.b))) * (1.0 - 0.8 * edge2 * edge2);
    // As people pick it: close to the power of 1 / 2.2, and quicker.
    hue = sqrt(hue);
    hue = mix(sqrt(hue), hue, 0.86);
    vec3 picked = hue.rgb;
    vec3 white = toDisplay(light);
    // Nor may that curve lift navy to royal blue: the light is lowered until the paint is shown as many times darker than white as it was picked.
    float strength = leaf * max(light.r, max(light.g, light.b)) * (1.0 - coat);
    strength *= 0.155 * hue.a / (0.155 + strength * (1.0 - hue.a));
    strength += glare * dimmed * (coat * own);
    float whitest = max(white.r, max(white.g, white.b));
    vec3 shade = picked * white * (dim * toDisplay(vec3(strength)).r / max(whitest, 0.001));
    shade = mix(shade, whitest * mix(vec3(1.0), picked, 0.2 * metal), glint);
    // A flake under the colour shines in its hue.
    vec3 color = toLight(mix(shade, whitest * mix(vec3(1.0), picked, 0.5), spark));
    // On a black door a whole sky would be anthracite.
    color += reflected * (coat * (1.0 - own) * mix(1.0, 0.5, (1.0 - smoothstep(0.0, 0.08, most)) * (1.0 - edge2)));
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
