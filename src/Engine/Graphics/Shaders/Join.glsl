// Makes one colour of all that was drawn for a pixel.
uniform sampler2DMS points;
uniform int count;
out vec4 result;

void main()
{
    vec4 sum = vec4(0.0);
    for (int i = 0; i < count; i++) sum += texelFetch(points, ivec2(gl_FragCoord.xy), i);
    result = sum / float(count);
}
