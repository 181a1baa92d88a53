namespace Engine.Input;

/// <summary>Keeps a copied text. A window puts the system's in its place.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";

    /// <summary>A desktop has no sheet to share with: the text, and below it the path of a picture, are ready to be pasted.</summary>
    public void Share(string text, string? picture = null) =>
        Text = picture == null ? text : $"{text}\n{Path.GetFullPath(picture)}";
}
