global using System.Numerics;
global using Engine.Hosting;
global using Engine.Rendering;
global using Engine.Scenes;
global using Engine.UI;
global using Kestro.Utils;
