using System.Text;

namespace Pexa.Utils;

public static class InspectorUtility
{
    /// <summary>Returns the name of the backing field of an automatic property.</summary>
    public static string GetPropertyFieldName(string propertyName) => $"<{propertyName}>k__BackingField";

    /// <summary>Returns a readable name for a member: "_moveSpeed" becomes "Move Speed".</summary>
    public static string GetDisplayName(string name)
    {
        var label = new StringBuilder(name.Length * 2);
        foreach (var letter in name.StartsWith('_') ? name.AsSpan(1) : name)
        {
            if (label.Length == 0)
                label.Append(char.ToUpper(letter));
            else
                label.Append(char.IsUpper(letter) ? " " : "").Append(letter);
        }
        return label.ToString();
    }
}
