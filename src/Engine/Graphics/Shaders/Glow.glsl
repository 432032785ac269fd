// Halves a picture, keeping only what is bright the first time; or adds a smaller one to a larger.
in vec2 uv;
out vec4 result;
uniform sampler2D source;
uniform vec2 pixel;
uniform float threshold;

void main()
{
    vec3 sum = texture(source, uv + pixel * vec2(-1.0, -1.0)).rgb + texture(source, uv + pixel * vec2(1.0, -1.0)).rgb
        + texture(source, uv + pixel * vec2(-1.0, 1.0)).rgb + texture(source, uv + pixel * vec2(1.0, 1.0)).rgb;
    sum *= 0.25;
#ifdef FIRST
    // Single sparks must not flicker over half of the screen.
    sum = min(sum, 6.0);
    float brightest = max(sum.r, max(sum.g, sum.b));
    sum *= max(brightest - threshold, 0.0) / max(brightest, 0.001);
#endif
#ifdef UP
    sum *= 0.8;
#endif
    result = vec4(sum, 1.0);
}
