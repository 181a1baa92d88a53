using System.Text;

namespace Pexa.Meta.State;

public static class FlatBufferUtils
{
    /// <summary>Converts UTF-16 code units to a string, up to the first 0. To convert a whole field, use its
    /// <c>Text</c> property.</summary>
    public static string UshortToString(Func<int, ushort> getter, int size)
    {
        var text = new StringBuilder(size);
        for (var i = 0; i < size && getter(i) is not 0 and var unit; i++)
            text.Append((char)unit);
        return text.ToString();
    }
}
