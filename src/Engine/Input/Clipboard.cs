namespace Engine.Input;

/// <summary>Keeps a copied text. A window puts the system's in its place.</summary>
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}
