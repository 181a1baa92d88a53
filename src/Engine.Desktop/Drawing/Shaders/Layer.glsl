// Lays a picture over the window, pixel by pixel.
#include Screen
#ifndef VERTEX
uniform sampler2D _Picture;
uniform vec4 _Corner; // the pixel of the window that the picture begins at
out vec4 result;
void main() { result = texelFetch(_Picture, ivec2(gl_FragCoord.xy - _Corner.xy), 0); }
#endif
