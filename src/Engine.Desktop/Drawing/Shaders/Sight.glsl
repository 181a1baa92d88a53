// What hides the subject of the camera is seen through: pixels are left out in a pattern of four by four, so nothing has to be
// drawn in any order. HALF_HEIGHT of a hero and the TRACE that remains are those of Sight.cs. All lengths are in metres.
uniform vec4 _Subject; // direction from the eye to the subject, and the distance

#ifdef SKINNED
// Returns how much is drawn of a hero. One who hides the subject fades in front of them. So does whoever is right at the
// camera, unless the subject is as near.
float drawn(vec3 place, float trace)
{
    vec3 seen = place - _Eye.xyz;
    float away = length(seen), left = 1.0, nearest = 0.6;
    if (_Subject.w > 0.0)
    {
        float aside = length(cross(seen, _Subject.xyz));
        left = max(vVisibility.x, (aside / away * _Subject.w - 1.0) * 2.5);
        nearest = min(1.4, _Subject.w - 2.0);
    }
    return max(min(away - nearest, left), trace);
}
#else
// Returns how much is drawn of any other object; see Visibility.cs.
float drawn(vec3 place, float trace)
{
    vec3 subject = _Eye.xyz + _Subject.xyz * _Subject.w;
    float left = vVisibility.x;
    if (vVisibility.y > 0.0)
    {
        vec3 seen = place - _Eye.xyz;
        float away = length(seen), aside = length(cross(seen, _Subject.xyz));
#ifdef OUTLINE
        aside *= max(away - vLength, 0.0) / away;
#endif
        // The hole is as wide as the hero appears, at any distance: what stands beside them on the screen hides nothing.
        float beside = (aside / away * _Subject.w - 0.8) * 4.0;
        // What is right at the camera would fill the picture, so the hole is a metre wide there, and leaves no trace. A floor
        // below the camera fills nothing.
        float floorness = clamp(vNormal.y * 3.0 - 0.6, 0.0, 1.0) * clamp(_Eye.y - place.y - 1.0, 0.0, 1.0);
        float close = clamp(1.5 - away * 0.5, 0.0, 1.0) * (1.0 - floorness) * vVisibility.z;
        if (close > 0.0) beside = min(beside, (aside / close - 1.2) * 12.0);
        float before = _Subject.w - dot(seen, _Subject.xyz) - max(subject.y - place.y, 0.0) * min(_Subject.y, 0.0);
        left = max(max(1.6 - before * 1.6, beside), trace * (1.0 - close));
    }
    float feet = min(subject.y - HALF_HEIGHT, _Eye.y);
    return vVisibility.w > 0.0 ? max(left, (feet - place.y) * 6.0 + 1.0) : left;
}
#endif

bool isLeftOut()
{
    int column = int(gl_FragCoord.x) & 3, row = int(gl_FragCoord.y) & 3;
    int order = ((column ^ row) & 1) * 8 + (row & 1) * 4 + ((column ^ row) >> 1) * 2 + (row >> 1);
#if defined(OUTLINE) && !defined(THROUGH)
    // The outline is drawn with the back of its object, and would show through gaps in the front. So it goes where the
    // front does, and leaves no trace.
    float left = drawn(vPosition + normalize(_Eye.xyz - vPosition) * min(0.7, _Subject.w), 0.0);
#elif defined(SKINNED)
    float left = drawn(vPosition, 0.25);
#else
    float left = drawn(vPosition, TRACE);
#endif
    return (float(order) + 0.5) / 16.0 > left;
}
