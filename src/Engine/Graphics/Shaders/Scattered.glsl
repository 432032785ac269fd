// Around the program of any surface that is but partly there.
uniform float presence;

void main()
{
    if (scatter() >= presence) discard;
    surface();
}
