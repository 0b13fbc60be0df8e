global using Artwork.Display;
global using Artwork.Drawing;
global using Artwork.Ground;
global using Artwork.Sounds;
global using Artwork.World;
