// The vertex program of every mesh. Places and tints come with each instance, so equal things are drawn in one go.
layout(location = 0) in vec3 inPosition;
layout(location = 1) in vec3 inNormal;
layout(location = 2) in vec2 inUv;
layout(location = 3) in vec4 inColor;
layout(location = 4) in vec4 inTangent;
layout(location = 5) in vec4 inBones;
layout(location = 6) in vec4 inWeights;
layout(location = 8) in vec4 inPlaceX;
layout(location = 9) in vec4 inPlaceY;
layout(location = 10) in vec4 inPlaceZ;
layout(location = 11) in vec4 inTint;

#ifdef SKINNED
uniform samplerBuffer bones;
uniform int firstBone;

void skin(inout vec3 position, inout vec3 normal)
{
    vec4 p = vec4(position, 1.0);
    vec3 movedPosition = vec3(0.0);
    vec3 movedNormal = vec3(0.0);
    for (int i = 0; i < 4; i++)
    {
        if (inWeights[i] <= 0.0) break;
        int at = firstBone + int(inBones[i]) * 3;
        vec4 x = texelFetch(bones, at), y = texelFetch(bones, at + 1), z = texelFetch(bones, at + 2);
        movedPosition += inWeights[i] * vec3(dot(x, p), dot(y, p), dot(z, p));
        movedNormal += inWeights[i] * vec3(dot(x.xyz, normal), dot(y.xyz, normal), dot(z.xyz, normal));
    }
    position = movedPosition;
    normal = movedNormal;
}
#endif

#ifdef WIND
// Leaves sway more the higher they are above their plant's foot; red in the vertex colour says how loose they hang.
void sway(inout vec3 world)
{
    float height = inPosition.y;
#ifdef BAKED
    height -= inTangent.z; // the plants of a map are one mesh, and each foot has its own height
#endif
    float t = eye.w;
    vec2 wave = vec2(sin(t * 1.3 + world.x * 0.35 + world.z * 0.2), sin(t * 1.7 + world.z * 0.4));
    world.xz += wave * 0.05 * inColor.r * max(0.0, height) * 0.25;
    // Branches give way to the lens, or they would hide what it films.
    float near = clamp(2.0 - distance(world.xz, eye.xz) * 0.25, 0.0, 1.0) * smoothstep(eye.y - 1.1, eye.y - 0.6, world.y);
#ifdef BAKED
    near *= max(inTangent.w, 0.0); // beds and what is hung with bulbs stay as they grow
    // What a car drives through ducks, but only where the lens would dip into it.
    float dip = clamp(2.2 - distance(world.xz, eye.xz) * 1.2, 0.0, 1.0) * max(-inTangent.w, 0.0);
    world.y -= max(world.y - eye.y + 0.8, 0.0) * dip;
#endif
    world.y += max(eye.y + 0.6 - world.y, 0.0) * near;
}
#endif

out vec2 uv;
#ifndef DEPTH
out vec3 place;
// Centroid: otherwise, at the edge of a narrow surface, they could have values that exist nowhere on it.
centroid out vec3 normal;
centroid out vec4 tint;
centroid out vec4 air;
#if defined(LIT_CORNERS) || defined(SMOKE)
out vec3 softLight;
out vec3 directLight;
#endif
#ifdef SHADOWS
#if SHADOWS > 2
out vec3 underSun;
#else
out vec4 underSun;
out vec3 sunReach;
#endif
#endif
#ifdef CORNER_LAMPS
out vec3 lampLight;
uniform int lampCount;
uniform int lampList[8];
#endif
#ifdef HAS_BumpMap
out vec4 tangent;
#endif
#ifdef HAS_GrainMap
out vec3 spot; // metres on the thing itself, and which way it faces there: a pattern goes with it round every corner
out vec3 side;
#endif
#ifdef BAKED
#ifdef NIGHT
out float quarter; // from one part of a town to the next, signs throw another colour onto everything; so do the two sides of a stadium
#endif
out vec2 baked; // sunlight that large things let through, and light of lamps: kept where others have the tangent
#ifndef LIT_CORNERS
out float sheen; // even rough ground glitters where one looks along it towards a low sun
#endif
#endif
#endif

#ifdef SMOKE
out float above; // metres over the ground that it rose from
#endif

void main()
{
    vec3 position = inPosition;
    vec3 n = inNormal;
#ifdef SKINNED
    skin(position, n);
#endif
    vec4 p = vec4(position, 1.0);
    vec3 world = vec3(dot(inPlaceX, p), dot(inPlaceY, p), dot(inPlaceZ, p));
#if defined(WIND) && !defined(DEPTH)
    // Shadows of leaves stay: they are kept from frame to frame.
    sway(world);
#endif
#if defined(FALLING) && !defined(DEPTH)
    float drawn;
    world = flake(inPosition, inNormal, inUv, drawn);
#endif
#ifdef RIBBON
    // At least a pixel wide on either side; what it gains in width it loses in strength. Seen along the surface it fades out.
    vec3 flat1 = normalize(cross(inNormal, abs(inNormal.y) < 0.7 * length(inNormal) ? vec3(0, 1, 0) : vec3(1, 0, 0)));
    float outer = step(8.0, inUv.x), turn = inUv.x - outer * 16.0;
    vec3 up = cos(turn) * flat1 + sin(turn) * cross(normalize(inNormal), flat1);
    up = normalize(vec3(dot(inPlaceX.xyz, up), dot(inPlaceY.xyz, up), dot(inPlaceZ.xyz, up)));
    vec3 across = vec3(dot(inPlaceX.xyz, n), dot(inPlaceY.xyz, n), dot(inPlaceZ.xyz, n));
    vec3 sight = normalize(eye.xyz - world);
    float facing = dot(up, sight) / max(length(cross(normalize(cross(across, up)), sight)), 0.05);
    float lens = length(vec3(viewProjection[0].y, viewProjection[1].y, viewProjection[2].y));
    float width = max(inUv.y, 5.0 * screen.y * (viewProjection * vec4(world, 1.0)).w / (lens * clamp(facing, 0.1, 1.0)));
    float strength = inUv.y / width * smoothstep(0.02, 0.16, facing);
    world += across * outer * width + sight * (0.004 + width * 0.3);
#endif
    gl_Position = viewProjection * vec4(world, 1.0);
#ifdef MIRRORED
    // An image below the ground has the depth of the ground before it. Nobody sees it from down there.
    float above = eye.y - inColor.a * 12.75;
    vec4 ground = viewProjection * vec4(eye.xyz + (world - eye.xyz) * (above / (eye.y - world.y)), 1.0);
    gl_Position.z = ground.z / ground.w * gl_Position.w;
    if (above < 0.1) gl_Position = vec4(0.0, 0.0, 2.0, 1.0);
#endif
#ifdef GROWN
    vec2 out2 = (viewProjection * vec4(dot(inPlaceX.xyz, n), dot(inPlaceY.xyz, n), dot(inPlaceZ.xyz, n), 0.0)).xy / screen.xy;
    gl_Position.xy += normalize(out2 + 1e-6) * screen.xy * 2.0 * _Width * gl_Position.w;
#endif
#ifdef UV
    uv = inUv * _MainTex_ST.xy + _MainTex_ST.zw;
#else
    uv = inUv;
#endif
#ifdef RIBBON
    uv = vec2(outer, strength);
#endif
#ifndef DEPTH
    place = world;
#ifdef HAS_GrainMap
    spot = inPosition * sqrt(inPlaceX.xyz * inPlaceX.xyz + inPlaceY.xyz * inPlaceY.xyz + inPlaceZ.xyz * inPlaceZ.xyz);
    side = inNormal;
#endif
    // Uneven stretching bends normals the other way.
    n /= inPlaceX.xyz * inPlaceX.xyz + inPlaceY.xyz * inPlaceY.xyz + inPlaceZ.xyz * inPlaceZ.xyz;
    normal = normalize(vec3(dot(inPlaceX.xyz, n), dot(inPlaceY.xyz, n), dot(inPlaceZ.xyz, n)));
#ifdef RIBBON
    // A panel's edge rounds off towards the gap.
    normal = normalize(up - normal);
#endif
#ifdef LIT_CORNERS
    softLight = mix(groundFill.rgb, skyFill.rgb, normal.y * 0.5 + 0.5) + sideFill.rgb * dot(normal, sunDirection.xyz);
    directLight = sunColor.rgb * max(dot(normal, sunDirection.xyz), 0.0);
#endif
#ifdef CORNER_LAMPS
    lampLight = vec3(0.0);
    vec3 toLamp;
    for (int i = 0; i < lampCount; i++) lampLight += lampOn(lampList[i], world, normal, toLamp);
#endif
#ifdef SHADOWS
    // A little off the surface, or it would shade itself.
    vec3 lit = (toSun * vec4(world + normal * shadowLook.x, 1.0)).xyz;
#if SHADOWS > 2
    underSun = lit;
#else
    // Cheaper here than for every pixel: a processor in place of a card reads each number of the block anew there.
    underSun = vec4(lit.xy * cascades[0].xy + cascades[0].zw, lit.xy * cascades[1].xy + cascades[1].zw);
    sunReach = vec3(lit.z, gl_Position.w - shadowReach.x, gl_Position.w * shadowLook.z - 7.0);
#endif
#endif
#ifdef PAINTED
    tint = inColor.r * _Color1 + inColor.g * _Color2 + inColor.b * _Color3 + inColor.a * _Color4;
#ifndef ALPHA
    tint.a = 1.0;
#endif
    tint *= inTint;
#else
    tint = inColor * inTint;
#ifndef PICKED
    tint.rgb *= tint.rgb * (tint.rgb * 0.305306 + 0.682171) + 0.012523;
#endif
#endif
#ifdef FALLING
    tint.a *= drawn;
#endif
    vec3 view = normalize(world - eye.xyz);
    float towardsSun = max(dot(view, sunDirection.xyz), 0.0);
    towardsSun *= towardsSun;
    air = vec4(mix(haze.rgb, hazeGlow.rgb, towardsSun * towardsSun), gl_Position.w);
#if defined(SKIN) && defined(LIT_CORNERS)
    // Avatar.glsl says why: light ends softly on skin, without a shadow of its own, and some comes from where one stands.
    float facing = dot(normal, sunDirection.xyz), under = max(facing + 0.35, 0.0) / 1.35, shaded = 0.9 * smoothstep(0.0, 0.5, facing);
    under *= 0.4 + 0.6 * under;
    softLight += sunColor.rgb * (under * (1.0 - shaded))
        + mix(groundFill.rgb, skyFill.rgb, 0.5 - 0.5 * view.y) * ((0.5 - 0.4 * tint.g) * max(-dot(normal, view), 0.0));
    directLight = sunColor.rgb * (under * shaded);
#endif
#ifdef SMOKE
    above = inTangent.w > 0.5 ? 9.0 : world.y - dot(inTangent.xyz, vec3(1.0, world.xz));
    drift(world, view, tint, air, softLight, directLight);
    // Too faint to be seen, all four corners alike.
    if (tint.a < 0.004) gl_Position = vec4(0.0, 0.0, 2.0, 1.0);
#endif
#ifdef BAKED
    baked = inTangent.xy;
#ifdef NEON
    quarter = 0.5 + 0.5 * sin(world.x * 0.019 + 1.3 * sin(world.z * 0.013));
#elif defined(NIGHT)
    quarter = _Sides > 0.0 ? clamp(0.5 - world.x / _Sides, 0.0, 1.0) : 0.0;
#else
    const float quarter = 0.0;
#endif
    float along = 1.0 - abs(dot(normal, view));
    along *= along;
    float glitter = 0.3 * towardsSun * towardsSun * towardsSun * along * along * clamp(dot(normal, sunDirection.xyz) * 8.0, 0.0, 1.0);
#ifdef LIT_CORNERS
    // It joins the sunlight here, free of the surface's own darkness, and costs no pixel anything.
    directLight += sunColor.rgb * (glitter / max(dot(tint.rgb, vec3(0.3333)), 0.04));
#else
    sheen = glitter;
#endif
#ifdef SETTLED
    settle(tint, baked, quarter, softLight, directLight, air);
#endif
#endif
#ifdef HAS_BumpMap
    tangent = vec4(normalize(vec3(dot(inPlaceX.xyz, inTangent.xyz), dot(inPlaceY.xyz, inTangent.xyz), dot(inPlaceZ.xyz, inTangent.xyz))), inTangent.w);
#endif
#endif
}
