// Draws each spot out along the way that it has come since the last frame.
in vec2 uv;
out vec4 result;
uniform sampler2D scene, depth;
uniform mat4 toBefore, toBox, ownToBefore;
uniform float shutter;
uniform vec2 planes, lens;

void main()
{
    vec4 now = vec4(uv * 2.0 - 1.0, texture(depth, uv).r * 2.0 - 1.0, 1.0);
    // What travels with the camera has hardly moved in the picture.
    vec4 own = toBox * now;
    vec4 then = (all(lessThan(abs(own.xyz), vec3(own.w))) ? ownToBefore : toBefore) * now;
    vec2 way = (now.xy - then.xy / then.w) * 0.5 * shutter;
    float far = length(way);
    way *= min(1.0, 0.05 / max(far, 0.0001));
    // Each pixel looks at places of its own between those of its neighbours: the same for all would draw letters eight times side by side.
    float early = scatter();
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 8; i++) sum += texture(scene, uv - way * ((float(i) + early) / 8.0 - 0.5)).rgb;
    result = vec4(sum / 8.0, 1.0);
}
