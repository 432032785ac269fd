// From amounts of light to colours on the display.
in vec2 uv;
out vec4 result;
uniform sampler2D scene;
uniform float isLight;

void main()
{
    vec3 color = texture(scene, uv).rgb;
    result = vec4(isLight > 0.5 ? toDisplay(color) : color, 1.0);
}
