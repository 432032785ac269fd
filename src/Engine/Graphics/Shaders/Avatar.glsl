#pragma shader Avatar/Skin painted skin
#pragma shader Avatar/Cloth painted cloth
#pragma shader Avatar/Sheen painted cloth sheen
#pragma shader Avatar/Hair painted hair
#pragma shader Avatar/Eye painted eyes
#pragma shader Avatar/Clear painted alpha
#pragma shader Avatar/Shell painted
// People and what they wear. Each part of the vertex colour says how much of one of the four colours lies there; together they may be less
// than one, where little light gets in.
layout(std140) uniform Surface
{
    vec4 _Color1;       // = 1 1 1 1
    vec4 _Color2;       // = 1 1 1 1
    vec4 _Color3;       // = 1 1 1 1
    vec4 _Color4;       // = 1 1 1 1
    vec4 _MainTex_ST;   // = 1 1 0 0
    float _Metallic;    // = 0
    float _Smoothness;  // = 0.3
    float _Thread;      // = 0  1: denim, 2: wool, 3: nylon, 4: leather
};
uniform sampler2D _MainTex;              // a picture on the cloth, in the place of its fourth colour
uniform sampler2D _DecalTex;             // a picture over all, as far as its alpha goes
uniform sampler2D _DecalMetallGlossTex;  // red: metal, alpha: smoothness of that picture

#ifdef FRAGMENT
#if defined(CLOTH) && DETAIL > 0 && !defined(HAS_MainTex)
#define SEWN
// A thread that lies so far away; where it is finer than a pixel it fades.
float thread(float off, float width, float pixel)
{
    return max(1.0 - abs(off) / max(width, pixel), 0.0) * min(width / pixel, 1.0);
}

// How cloth is woven and sewn, as far as one is near enough to see it: x darkens or lightens it, y is thread of a colour of its own.
vec2 sewing()
{
    // x: how far above the next hem, y: how far round from the seams at the sides.
    vec2 at = uv - vec2(1.0, 0.0), wide = fwidth(uv);
    float pixel = max(max(wide.x, wide.y), 1e-5), hem = thread(at.x - 0.016, 0.0012, pixel), side = thread(at.y, 0.0014, pixel);
    vec2 sewn = vec2(-0.3 * max(hem, 0.5 * side), 0.0);
    if (_Thread > 2.5)
    {
        // Nylon and leather have no threads that one sees.
    }
    else if (_Thread > 1.5)
    {
        // Wool: a herringbone of two shades.
        float bone = sin((at.x + abs(fract(at.y * 70.0) - 0.5) * 0.0143) * 1260.0);
        sewn.x += 0.2 * bone * clamp(1.3 - pixel * 700.0, 0.0, 1.0)
            + 0.08 * sin(at.y * 420.0 + 2.0 * sin(at.x * 230.0)) * sin(at.x * 510.0 + 2.0 * sin(at.y * 190.0));
    }
    else if (_Thread > 0.5)
    {
        // Denim: slanting ribs, uneven threads, and seams sewn twice.
        float dashes = smoothstep(-0.6, -0.2, sin((abs(at.x - 0.014) < 0.004 ? at.y : at.x) * 1050.0));
        sewn.x += 0.16 * sin((at.x + at.y) * 2100.0) * clamp(1.4 - pixel * 900.0, 0.0, 1.0)
            + 0.07 * sin(at.y * 900.0 + 3.0 * sin(at.x * 31.0)) * clamp(1.4 - pixel * 400.0, 0.0, 1.0);
        sewn.y = mix(0.8, dashes, clamp(1.4 - pixel * 900.0, 0.0, 1.0))
            * max(max(thread(at.x - 0.011, 0.0014, pixel), thread(at.x - 0.019, 0.0014, pixel)), thread(at.y - 0.006, 0.0014, pixel));
    }
    // Meshes whose uv say nothing about threads stay plain.
    return uv.x > 0.5 ? sewn : vec2(0.0);
}

#ifdef SHEEN
// Leather creases and has a grain, nylon crinkles: without it light would run over them as over rubber.
vec3 creased(vec3 n)
{
    vec2 at = uv, along = dFdx(uv), up = dFdy(uv);
    vec3 right = dFdx(place), above = dFdy(place), a = cross(above, n), b = cross(n, right);
    // The directions in which both numbers grow on the surface.
    vec3 way = a * along.x + b * up.x, round = a * along.y + b * up.y;
    float size = max(dot(way, way), dot(round, round)), pixel = max(length(along), length(up));
    vec2 wave = vec2(at.x * 150.0 + 2.4 * sin(at.y * 61.0 + 1.3 * sin(at.x * 37.0)), at.y * 120.0 + 2.2 * sin(at.x * 73.0 + at.y * 19.0));
    vec2 slope = (_Thread > 3.5 ? 0.075 : 0.09) * cos(wave) * (0.5 + 0.5 * sin(wave.yx * 0.37 + 1.0));
    // The grain is seen from near.
    if (_Thread > 3.5) slope += 0.09 * cos(at * 1900.0 + 2.0 * sin(at.yx * 1300.0)) * clamp(1.5 - pixel * 1100.0, 0.0, 1.0);
    return uv.x > 0.5 && size > 0.0 ? normalize(n - (way * slope.x + round * slope.y) * inversesqrt(size)) : n;
}
#endif
#endif

void main()
{
    // At the edge of a very thin triangle the colours of its corners are carried on beyond it, and may fall below zero.
    vec4 base = max(tint, vec4(0.0));
#ifdef HAS_MainTex
    vec4 picture = texture(_MainTex, uv);
    base.rgb = mix(base.rgb, toLinear(picture.rgb), picture.a);
#endif
    float metal = _Metallic, smoothness = _Smoothness;
#ifdef HAS_DecalTex
    vec4 decal = texture(_DecalTex, uv);
    base.rgb = mix(base.rgb, toLinear(decal.rgb), decal.a);
#ifdef HAS_DecalMetallGlossTex
    vec4 gloss = texture(_DecalMetallGlossTex, uv);
    metal = mix(metal, gloss.r, decal.a);
    smoothness = mix(smoothness, gloss.a, decal.a);
#endif
#endif
#ifdef HAIR
    // What shines is the band below, in the hair's own colour.
    smoothness *= 0.4;
    // Strands are finer than the mesh; from afar they melt into one another.
    float strand = uv.x * 2000.0;
    float fine = (sin(strand) + 0.8 * sin(strand * 0.37) + 0.6 * sin(strand * 2.3)) * clamp(1.5 - fwidth(strand) * 0.7, 0.0, 1.0);
    base.rgb *= 1.0 + 0.1 * fine;
    vec3 picked = pow(base.rgb, vec3(1.0 / 2.2));
#endif
#ifdef SEWN
    vec2 sewn = sewing();
    base.rgb = mix(base.rgb * (1.0 + sewn.x), vec3(0.56, 0.24, 0.05), sewn.y);
#endif
    // Even the whitest shirt swallows some light; without this it glows in a low sun.
    base.rgb *= 0.74 - 0.2 * dot(base.rgb, vec3(0.3333));
#ifdef CLOTH
    // No dye is as black as a hole.
    base.rgb += 0.006;
#endif
#ifdef SKIN
    // Dry skin: more gloss would be sweat.
    smoothness *= 0.55;
#endif
#ifdef EYES
    base.rgb *= 0.88;
    // The white is wet; along lashes light would glitter.
    smoothness *= clamp(base.r * 4.0, 0.2, 1.0);
#endif
#ifdef ALPHA
    // The clearer glass is, the less it shines by itself: it would lie like milk before the eyes.
    base.rgb *= base.a;
#endif
    Surface3 s = Surface3(base.rgb, faceNormal(), metal, 1.0 - smoothness, 1.0);
    vec3 view = normalize(eye.xyz - place);
    float sun = sunlight();
#if defined(SKIN) && !defined(LIT_CORNERS)
    // Where light ends on a cheek by itself, the cheek's own shadow would show the corners of the mesh.
    sun = mix(1.0, sun, smoothstep(0.0, 0.35, dot(s.normal, sunDirection.xyz)));
#endif
#if defined(SEWN) && defined(SHEEN)
    if (_Thread > 2.5) s.normal = creased(s.normal);
#endif
#ifdef EYES
    // The hard shadow of a lid would cut the eye in two, and its white is soft.
    sun = mix(sun, 1.0, 0.8);
    s.normal = normalize(s.normal + view * 0.8);
#endif
    vec3 light = shine(s, view, sun);
    // At night lit windows, signs and the ground shine at people from all sides. Who stands in better light gains next to nothing by it.
    vec3 around = base.rgb * vec3(0.36, 0.31, 0.32) * (night.x * (0.8 + 0.2 * s.normal.y));
    light = sqrt(light * light + around * around);
#ifdef HAIR
    // The display's curve would lift brown to copper in strong light. So hair is what white hair shows there, only as deep as it was picked: see CarPaint.glsl.
    // From afar cloth stands in for hair: DistantFigure.OfHair in C# has the same formula.
    vec3 white = 0.54 * light / max(base.rgb, 0.0005);
    light = white * picked * 0.155 / (0.155 + white * (1.0 - picked));
#endif
#ifndef LIT_CORNERS
    float edge = 1.0 - max(dot(s.normal, view), 0.0);
#ifdef SKIN
    // A face is looked at: as for a portrait, some light comes from where one stands, the more the darker the skin is.
    light += base.rgb * fill(view) * ((0.85 - base.g) * (1.0 - edge));
    // Light wanders below the skin: it reddens where the day side ends.
    float facing = dot(s.normal, sunDirection.xyz);
    float under = max(facing + 0.4, 0.0) / 1.4 - max(facing, 0.0);
    light += base.rgb * vec3(0.95, 0.5, 0.36) * sunColor.rgb * (max(under, 0.0) * mix(0.25, 1.0, sun) * 0.55);
#endif
#ifdef HAIR
    // Hair runs down along the head: its highlight is a band across it, and a second one has the hair's own colour.
    vec3 along = normalize(vec3(0.0, -1.0, 0.0) + s.normal * s.normal.y + 0.0001);
    vec3 h = normalize(sunDirection.xyz + vec3(0.0, 0.35, 0.0) + view);
    float first = dot(along, h) + s.normal.y * 0.1 - 0.05 + 0.03 * fine, second = first + 0.22;
    float bands = exp2(-first * first * 90.0) * 0.10 + exp2(-second * second * 30.0) * 0.5 * dot(base.rgb, vec3(0.5));
    light += (base.rgb * 1.1 + 0.05) * (sunColor.rgb * (0.25 + 0.75 * sun) * max(dot(s.normal, sunDirection.xyz) + 0.3, 0.0) + fill(s.normal) * 0.5) * bands;
#endif
#ifdef CLOTH
    // Fine fibres catch the light along the outline: many of wool, none of leather or silk.
    float fibres = max(0.9 - 2.0 * _Smoothness, 0.0) * (_Thread > 1.5 && _Thread < 2.5 ? 2.0 : 1.0);
    light += (base.rgb * 0.8 + 0.015) * (fill(s.normal) + sunColor.rgb * (0.3 * sun)) * (edge * edge * fibres);
#ifdef SHEEN
    // Leather gleams along its folds, silk in its own colour.
    float gleam = max(dot(s.normal, normalize(normalize(sunDirection.xyz + vec3(0.0, 0.5, 0.0)) + view)), 0.0);
    gleam *= gleam;
    gleam *= gleam;
    gleam *= gleam;
    // Threads of silk lie round the body: light runs down along the folds.
    vec3 round = normalize(vec3(s.normal.z, 0.0, -s.normal.x) + 0.0001);
    float run = dot(round, normalize(sunDirection.xyz + view));
    run = 1.0 - run * run;
    run *= run;
    run *= run;
    run *= run;
    light += base.rgb * (fill(s.normal) * 0.6 + sunColor.rgb * sun) * (run * run * run * max(dot(s.normal, sunDirection.xyz) + 0.35, 0.0) * metal * 2.2);
    light += mix(vec3(0.08), base.rgb, metal) * (fill(s.normal) + sunColor.rgb * sun) * (gleam * gleam * max(_Smoothness - 0.3, 0.0) * 3.0);
#endif
#endif
#endif
#ifdef CLOTH
    // An eye knows white cloth in any light. As red as the evening makes it, it would be taken for skin.
    float white = min(base.r, min(base.g, base.b)) / max(max(base.r, max(base.g, base.b)), 0.05);
    light = mix(light, vec3(dot(light, vec3(0.3, 0.5, 0.2))), 0.7 * white * white);
    // The eye knows blue cloth in the same way, though a red sun would turn it grey.
    const vec3 weight = vec3(0.3, 0.5, 0.2);
    float blue = clamp((base.b - base.r) / max(base.b, 0.02) * 1.4 - 0.2, 0.0, 1.0);
    light = mix(light, base.rgb * (dot(light, weight) / max(dot(base.rgb, weight), 0.005)), 0.7 * blue);
#endif
    result = lit(light, base.a);
}
#endif
