// Softens the steps along edges, in two rounds. The first copies the picture and marks in the depth buffer where edges
// are; the second runs only there. It walks along an edge to both of its ends and mixes in as much of the other side as a
// straight line between them would cover. Both read whole pixels, which a processor does ten times as fast as mixing four.
in vec2 uv;
out vec4 result;
uniform sampler2D scene;

// How many pixels it walks, each way. A processor in place of a card walks faster when it knows that beforehand.
#ifdef FAR
const int reach = 10;
#else
const int reach = 6;
#endif

float brightness(ivec2 at)
{
    vec3 c = texelFetch(scene, at, 0).rgb;
    return c.g + c.r * 0.5;
}

void main()
{
    ivec2 here = ivec2(gl_FragCoord.xy), last = textureSize(scene, 0) - 1;
    vec3 color = texelFetch(scene, here, 0).rgb;
    float middle = color.g + color.r * 0.5;
#ifdef FIND
    // Four pixels are painted together and know each other, so each reads only its two neighbours outside. What is read beyond the border only marks it
    // for a closer look.
    ivec2 beside = here + (here & 1) * 2 - 1;
    float level = brightness(ivec2(beside.x, here.y)), upright = brightness(ivec2(here.x, beside.y));
    vec4 steps = abs(vec4(level - middle, upright - middle, dFdx(middle), dFdy(middle)));
    result = vec4(color, 1.0);
    gl_FragDepth = any(greaterThan(steps, vec4(max(0.1, middle * 0.16)))) ? 0.99998 : 1.0;
#else
    float above = brightness(min(here + ivec2(0, 1), last)), below = brightness(max(here - ivec2(0, 1), ivec2(0)));
    float right = brightness(min(here + ivec2(1, 0), last)), left = brightness(max(here - ivec2(1, 0), ivec2(0)));
    float high = max(max(above, below), max(max(left, right), middle)), low = min(min(above, below), min(min(left, right), middle));
    float range = high - low;

    bool isLevel = abs(above + below - 2.0 * middle) >= abs(left + right - 2.0 * middle);
    float ahead = isLevel ? above : right, behind = isLevel ? below : left;
    ivec2 along = isLevel ? ivec2(1, 0) : ivec2(0, 1), across = isLevel ? ivec2(0, 1) : ivec2(1, 0);
    float steep = abs(ahead - middle);
    if (abs(behind - middle) > steep)
    {
        across = -across;
        steep = abs(behind - middle);
        ahead = behind;
    }
    float border = (middle + ahead) * 0.5, change = steep * 0.35;

    // The far ends, in pixels, and on which side of the border the picture goes on there.
    vec2 ends = vec2(float(reach)), sides = vec2(0.0);
    bvec2 open = bvec2(true);
    for (int i = 1; i <= reach; i++)
    {
        if (!open.x && !open.y) break;
        ivec2 there = here + along * i, back = here - along * i;
        vec2 off = 0.5 * vec2(brightness(clamp(there, ivec2(0), last)) + brightness(clamp(there + across, ivec2(0), last)),
            brightness(clamp(back, ivec2(0), last)) + brightness(clamp(back + across, ivec2(0), last))) - border;
        if (open.x && abs(off.x) > change) { ends.x = float(i); sides.x = off.x; open.x = false; }
        if (open.y && abs(off.y) > change) { ends.y = float(i); sides.y = off.y; open.y = false; }
    }
    float side = ends.x < ends.y ? sides.x : sides.y;
    float share = (side < 0.0) != (middle < border) ? 0.5 - (min(ends.x, ends.y) - 0.5) / (ends.x + ends.y - 1.0) : 0.0;
    // What is thinner than a pixel has no ends; its surroundings soften it.
    float thin = clamp(abs((above + below + left + right) * 0.25 - middle) / max(range, 0.001), 0.0, 1.0);
    share = max(share, thin * thin * 0.35);
    result = vec4(mix(color, texelFetch(scene, clamp(here + across, ivec2(0), last), 0).rgb, share), 1.0);
#endif
}
