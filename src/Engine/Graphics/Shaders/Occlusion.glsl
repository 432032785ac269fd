// How much of the sky each spot sees, guessed from what stands around it in the picture.
in vec2 uv;
out vec4 result;
uniform sampler2D depth, raw;
uniform vec2 planes, lens, pixel;
uniform float radius, strength;

float distanceOf(float z)
{
    return 2.0 * planes.x * planes.y / (planes.y + planes.x - (z * 2.0 - 1.0) * (planes.y - planes.x));
}

float distanceAt(vec2 at)
{
    return distanceOf(texture(depth, at).r);
}

// Half as many pixels as the depth has: each stands for the same corner of its four, or planes would look rough.
vec3 placeAt(vec2 at)
{
    ivec2 size = textureSize(depth, 0);
    ivec2 spot = clamp(ivec2(at * vec2(size) + 0.25), ivec2(0), size - 1);
    float far = distanceOf(texelFetch(depth, spot, 0).r);
    return vec3(((vec2(spot) + 0.5) / vec2(size) * 2.0 - 1.0) * lens * far, far);
}

// Along an edge one neighbour lies on another surface: the nearer one tells how this surface leans.
vec3 slope(vec3 here, vec2 step)
{
    vec3 ahead = placeAt(uv + step) - here, behind = here - placeAt(uv - step);
    return abs(ahead.z) < abs(behind.z) ? ahead : behind;
}

void main()
{
#ifdef SOFTEN
    float here = distanceAt(uv), sum = 0.0, weights = 0.0;
    for (int y = -2; y < 2; y++)
        for (int x = -2; x < 2; x++)
        {
            vec2 at = uv + (vec2(x, y) + 0.5) * pixel;
            float weight = max(0.0001, 1.0 - abs(distanceAt(at) - here) * 4.0 / here * 5.0);
            sum += texture(raw, at).r * weight;
            weights += weight;
        }
    result = vec4(sum / weights);
#else
    vec3 here = placeAt(uv);
    if (here.z > planes.y * 0.9 || here.z > 90.0)
    {
        result = vec4(1.0);
        return;
    }
    vec3 normal = normalize(cross(slope(here, vec2(0.0, pixel.y)), slope(here, vec2(pixel.x, 0.0))));
    if (normal.z > 0.0) normal = -normal;
    // Four by four pixels share sixteen turns of the same spiral; softening joins them.
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    float turn = float(cell.x * 4 + cell.y) * 0.3927 * 2.4;
    float reach = min(radius / (here.z * lens.y), 0.25) * 0.5;
    float hidden = 0.0;
    for (int i = 0; i < 8; i++)
    {
        float angle = turn + float(i) * 2.4;
        vec2 at = uv + vec2(cos(angle) * lens.y / lens.x, sin(angle)) * reach * (float(i) + 0.7) / 8.0;
        // Nothing is known of what lies beside the picture.
        if (at != clamp(at, 0.0, 1.0)) continue;
        vec3 way = placeAt(at) - here;
        float length2 = dot(way, way);
        hidden += max(dot(way, normal) - 0.004 * here.z, 0.0) / (length2 + 0.02) * max(1.0 - length2 / (radius * radius), 0.0);
    }
    // Some light always finds its way: black gaps would look like holes.
    result = vec4(max(1.0 - hidden * strength * radius * 0.45, 0.3));
#endif
}
