using System.Text;

namespace Pexa.Meta.State;

public static class FlatBufferUtils
{
    /// <summary>The UTF-16 units up to the first 0. For a whole field, its <c>Text</c> property does the
    /// same.</summary>
    public static string UshortToString(Func<int, ushort> getter, int size)
    {
        var text = new StringBuilder(size);
        for (var i = 0; i < size && getter(i) is not 0 and var unit; i++)
            text.Append((char)unit);
        return text.ToString();
    }
}
