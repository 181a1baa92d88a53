using Jint.Native;

namespace JSBridge.Managed;

/// <summary>Keeps the names of properties as values of the script engine. Converters ask for the same few names thousands
/// of times, and each would otherwise become a new object.</summary>
sealed class PropertyNames
{
    const int Size = 256;

    readonly JsString?[] _names = new JsString?[Size];
    readonly string?[] _texts = new string?[Size];

    public JsString this[string text]
    {
        get
        {
            // A dictionary would take longer than a new object. If two names share a slot, it keeps the newer one.
            var slot = text.Length == 0 ? 0 : (text[0] * 7 + text[^1] * 31 + text.Length) % Size;
            if (_texts[slot] == text)
                return _names[slot]!;
            _texts[slot] = text;
            return _names[slot] = JsString.Create(text);
        }
    }
}
