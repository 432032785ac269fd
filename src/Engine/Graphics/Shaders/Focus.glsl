// A lens that is sharp at one distance only.
in vec2 uv;
out vec4 result;
uniform sampler2D scene, blurred, depth;
uniform vec2 planes, lens;
uniform float focus, blur, aspect;

// Width of the blurred point, as a share of the picture's height.
float spread(vec2 at)
{
    float z = texture(depth, at).r * 2.0 - 1.0;
    float far = 2.0 * planes.x * planes.y / (planes.y + planes.x - z * (planes.y - planes.x));
    return min(abs(far - focus) / far * blur, 0.04);
}

void main()
{
#ifdef BLUR
    float own = spread(uv);
    vec4 sum = vec4(texture(scene, uv).rgb, 1.0) * 0.5;
    for (int i = 0; i < LOOKS; i++)
    {
        float angle = float(i) * 2.39996, off = sqrt((float(i) + 0.5) / float(LOOKS)) * max(own, 0.008);
        vec2 at = uv + vec2(cos(angle) / aspect, sin(angle)) * off;
        // What is sharp keeps to itself.
        float weight = clamp(spread(at) / max(off, 0.0005), 0.02, 1.0);
        sum += vec4(min(texture(scene, at).rgb, 20.0), 1.0) * weight;
    }
    result = sum / sum.a;
#else
    result = mix(texture(scene, uv), texture(blurred, uv), smoothstep(0.001, 0.004, spread(uv)));
#endif
}
