global using System.Numerics;
global using Loom;
global using Loom.Entities;
global using Tilewake.Foundation;
global using Tilewake.Entities;
