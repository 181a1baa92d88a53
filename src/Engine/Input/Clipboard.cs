namespace Engine.Input;

/// <summary>The clipboard. This one only works within the program; a window replaces it by the system's.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";

    /// <summary>Copies a text and the path of a picture, to be pasted elsewhere. Desktops have no dialog for
    /// sharing.</summary>
    public void Share(string text, string? picture = null) =>
        Text = picture == null ? text : $"{text}\n{Path.GetFullPath(picture)}";
}
