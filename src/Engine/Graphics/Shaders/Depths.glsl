// Distances as another map of the same size holds them.
uniform sampler2D depths;

void main()
{
    gl_FragDepth = texelFetch(depths, ivec2(gl_FragCoord.xy), 0).r;
}
