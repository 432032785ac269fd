// What a camera knows while it draws: itself, the light and the air.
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
    vec4 hazeGlow;        // colour of the air around the sun; w: height above which it thins out
    vec4 shadowReach;     // where each cascade ends
    vec4 shadowMap;       // xy: size in texels, zw: half a texel
    vec4 shadowLook;      // x: how far off a surface its light is looked up, z: eight times one by the end of all shadows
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
