// Softens the steps along edges: looks for the way in which an edge runs and mixes along it.
in vec2 uv;
out vec4 result;
uniform sampler2D scene;
uniform vec2 pixel;

float brightness(vec3 c) { return dot(c, vec3(0.3, 0.59, 0.11)); }

void main()
{
    vec3 middle = texture(scene, uv).rgb;
    float a = brightness(texture(scene, uv + vec2(-0.5, -0.5) * pixel).rgb), b = brightness(texture(scene, uv + vec2(0.5, -0.5) * pixel).rgb);
    float c = brightness(texture(scene, uv + vec2(-0.5, 0.5) * pixel).rgb), d = brightness(texture(scene, uv + vec2(0.5, 0.5) * pixel).rgb);
    vec2 way = vec2(a + b - c - d, b + d - a - c) * vec2(-1.0, 1.0);
    float shortest = min(abs(way.x), abs(way.y));
    way = clamp(way / (shortest + 0.06 * (a + b + c + d) * 0.25 + 0.008), -4.0, 4.0) * pixel;
    vec3 along = 0.5 * (texture(scene, uv + way * 0.33).rgb + texture(scene, uv - way * 0.33).rgb);
    float low = min(min(a, b), min(c, d)), high = max(max(a, b), max(c, d));
    result = vec4(high - low < 0.04 + high * 0.08 ? middle : along, 1.0);
}
