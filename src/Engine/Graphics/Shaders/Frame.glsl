// What a camera knows while it draws: itself, the light and the air. FrameBlock.cs has the same numbers in the same order.
layout(std140) uniform Frame
{
    mat4 viewProjection;
    vec4 eye;             // w: seconds, for things that move by themselves
    vec4 eyeForward;
    vec4 sunDirection;    // towards the sun
    vec4 sunColor;
    vec4 skyFill;         // light from above
    vec4 groundFill;      // light from below
    vec4 sideFill;        // what the sky gives more on the sun's side, and less on the other
    vec4 haze;            // w: density
    vec4 hazeGlow;        // colour of the air around the sun
    vec4 shadowReach;     // where each cascade ends
    vec4 shadowMap;       // xy: size in texels, zw: half a texel
    vec4 shadowLook;      // x: how far off a surface its light is looked up, z: 8 divided by the distance at which all shadows end
    vec4 night;           // x: how dark it is, y: strength of reflections, z: 1 when they come in display colours
    vec4 screen;          // xy: size of a pixel, z: 1 when the top row comes first
    mat4 toSun;           // from the world into the sun's view, whose depth is 0 to 1
    vec4 cascades[4];     // from there into each cascade's tile of the map: scale and offset
    mat4 projector;       // from the world into a projector's box: each part -1 to 1
    vec4 lamps[96];       // three each: place and range; colour and cone; direction by cone, and dazzle
};

// How much of a thing is seen through the air before it.
float clearness(float distance)
{
    float far = haze.w * max(distance, 0.0);
    return exp2(-far * far);
}

// What a surface gets of a lamp, and which way the lamp is.
vec3 lampOn(int lamp, vec3 spot, vec3 normal, out vec3 way)
{
    vec4 where = lamps[lamp * 3], color = lamps[lamp * 3 + 1], cone = lamps[lamp * 3 + 2];
    way = where.xyz - spot;
    float distance = dot(way, way);
    float reach = max(1.0 - distance * where.w, 0.0);
    way *= inversesqrt(distance);
    float beam = clamp(dot(-way, cone.xyz) + color.w, 0.0, 1.0);
    vec3 light = color.rgb * (reach * reach * beam * beam * max(dot(normal, way), 0.0) / (distance + 0.5));
    return light / (1.0 + light.g * cone.w);
}
