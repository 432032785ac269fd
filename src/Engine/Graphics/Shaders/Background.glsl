// The sky behind everything, with the sun's disc.
in vec2 uv;
out vec4 result;
uniform samplerCube surroundings;
uniform vec3 forward, right, up;
uniform vec4 sun, sunColor;

void main()
{
    vec2 p = uv * 2.0 - 1.0;
    vec3 way = forward + right * p.x + up * p.y;
    // Below the horizon hangs the same haze as above it; the ground is for reflections only.
    vec3 seen = vec3(way.x, max(way.y, 0.004 * length(way)), way.z);
    vec3 light = texture(surroundings, seen).rgb;
    float near = dot(way, sun.xyz) * inversesqrt(dot(way, way));
    light += sunColor.rgb * smoothstep(0.99985, 0.99994, near) * 20.0;
    result = vec4(inScene > 0.5 ? light : toDisplay(light), 1.0);
}
