// Mixes four points of a picture into one of its next smaller size. Only the size before is bound.
in vec2 uv;
out vec4 result;
#ifdef CUBE
uniform samplerCube source;
uniform int face;
#else
uniform sampler2D source;
#endif
void main()
{
#ifdef CUBE
    vec2 p = uv * 2.0 - 1.0;
    vec3 way = vec3(-p.x, -p.y, -1.0);
    if (face == 0) way = vec3(1.0, -p.y, -p.x);
    if (face == 1) way = vec3(-1.0, -p.y, p.x);
    if (face == 2) way = vec3(p.x, 1.0, p.y);
    if (face == 3) way = vec3(p.x, -1.0, -p.y);
    if (face == 4) way = vec3(p.x, -p.y, 1.0);
    result = texture(source, way);
#else
    result = texture(source, uv);
#endif
}
